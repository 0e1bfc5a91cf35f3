// What the services know of the device they run on.
#pragma once

#include "services/platform/Plateform.h"

namespace DeviceInfoManager {

Plateform GetPlatform();

}

// What the services know of the device they run on: the installed provider's answers.
#pragma once

#include "services/platform/Plateform.h"

class DeviceInformation;

namespace DeviceInfoManager {

/// Whether the game runs inside an editor. Some services then keep to themselves.
inline bool isEditor = false;

/// On the main thread, while the game starts. The provider lives as long as the program.
void Initialize(DeviceInformation& provider);
/// None while no provider is installed, and when it fails.
Plateform GetPlatform();

}

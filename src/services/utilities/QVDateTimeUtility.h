// A clock that the player can't turn back: it goes by the date of a web server.
#pragma once

#include "engine/data/DateTime.h"

namespace QVDateTimeUtility {

/// Asks the server of the service settings; the device's clock counts until it has answered.
void Initialize();
DateTime GetCurrentUTCTime();
DateTime GetCurrentLocalTime();

}

// Lets the player feel what happens, by vibrating the gamepad, if the setting is on.
#pragma once

#include "core/input/HapticType.h"

namespace iOSHapticFeedback {

void Trigger(HapticType kind);

}

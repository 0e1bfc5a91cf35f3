// Lets the player feel what happens: on this machine the gamepad in his hands shakes, if he wants that.
#pragma once

#include "core/input/HapticType.h"

namespace iOSHapticFeedback {

void Trigger(HapticType kind);

}

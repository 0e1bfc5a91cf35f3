// The keyboard, mouse, touchscreen and gamepads of the machine, fed from the window's events.
#pragma once

#include "engine/base/Event.h"

#include <string>

namespace SystemDevices {

/// Begins to read the devices. Gamepads are only looked for in the first frame, since that takes a moment.
void Start();
void End();
/// Returns the name of a connected gamepad that can't be used, since nothing tells which of its buttons is which. Empty
/// if there is none.
std::string UnknownGamepad();
Event<>& UnknownGamepadChanged();

}

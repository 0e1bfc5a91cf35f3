// The keyboard, mouse, touchscreen and gamepads of the machine, fed from the window's events.
#pragma once

#include "engine/input/Key.h"

#include <string>

namespace SystemDevices {

/// Gamepads are looked for at the first frame, since that takes a moment.
void Start();
void End();
/// What the player's own keyboard calls the key that lies there.
std::string PrintedOn(Key key);

}

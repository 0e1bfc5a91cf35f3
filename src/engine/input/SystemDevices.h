// The keyboard, mouse, touchscreen and gamepads of the machine, fed from the window's events.
#pragma once

namespace SystemDevices {

/// Gamepads are looked for in the first frame, since that takes a moment.
void Start();
void End();

}

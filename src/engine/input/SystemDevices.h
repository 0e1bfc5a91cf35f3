// The keyboard, mouse, touchscreen and gamepads of the machine, fed from the window's events.
#pragma once

namespace SystemDevices {

/// Begins to read the devices. Gamepads are only looked for in the first frame, since that takes a moment.
void Start();
void End();

}

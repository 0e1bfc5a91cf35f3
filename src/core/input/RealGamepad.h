// Finds gamepads that people hold, as opposed to simulated ones.
#pragma once

class Gamepad;
class InputAction;
class InputDevice;

namespace RealGamepad {

/// Whether the device is a gamepad that is connected, and isn't simulated. False for all other devices, and for null.
bool IsReal(const InputDevice* device);
/// Returns the gamepad that was used last; null if there is none.
Gamepad* Current();
bool AnyConnected();
bool IsDrivingAction(const InputAction* action);

}

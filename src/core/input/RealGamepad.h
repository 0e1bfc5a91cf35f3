// Tells the gamepads that somebody holds in his hands from made-up ones.
#pragma once

class Gamepad;
class InputAction;
class InputDevice;

namespace RealGamepad {

/// Attached to the machine. Null is none.
bool IsReal(const InputDevice* device);
/// The one used last; null when there is none.
Gamepad* Current();
bool AnyConnected();
bool IsDrivingAction(const InputAction* action);

}

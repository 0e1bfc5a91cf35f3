// Decides whether a gamepad's buttons belong to the fight or to the menus, and reads those that control the menus.
#pragma once

#include <string_view>

class InputAction;

namespace MenuControllerInput {

/// An action of the menus' controls. Null if there is none with this name.
InputAction* Action(std::string_view name);
/// Whether a fight receives the input, and no menu covers it.
bool IsFightInputActive();
/// Whether Escape or the gamepad's back button was pressed in this frame.
bool WasBackPressed();
/// Whether the mouse or a finger was used in this frame. The keyboard's frame and the gamepad's cursor are then hidden.
bool WasPointerUsed();

}

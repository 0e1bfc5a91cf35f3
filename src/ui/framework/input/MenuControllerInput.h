// Whose the gamepad's buttons are just now, the fight's or the menus', and what they ask the menus for.
#pragma once

#include <string_view>

class InputAction;

namespace MenuControllerInput {

/// Of the menus' part of the controls. Null when there is none of that name.
InputAction* Action(std::string_view name);
/// A fight hears them, and no menu lies over it.
bool IsFightInputActive();
/// This frame, by Escape or by the gamepad's button for it.
bool WasBackPressed();
/// This frame, the mouse or a finger: whatever else points makes way.
bool WasPointerUsed();

}

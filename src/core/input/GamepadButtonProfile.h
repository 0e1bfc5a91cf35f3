// Assigns the game's actions to the buttons that are usual on each family of gamepads: some confirm with the lower
// button, others with the right one.
#pragma once

#include "core/input/GamepadFamily.h"

#include <memory>
#include <string_view>

class Gamepad;
class InputActionSet;
class InputControl;

namespace GamepadButtonProfile {

enum class Role : int
{
    Confirm,
    Back
};

GamepadFamily CurrentFamily(); // At rest: a screen that names the player's gamepad
bool LabelSwapped();           // At rest: a screen that tells whether the gamepad's buttons are swapped

/// Returns the name by which the player's gamepad reports a button. `positionControl` names the button's place, such as
/// "buttonSouth" for the lowest of four; some gamepads report it by the name of its neighbour.
std::string_view DeviceControl(std::string_view positionControl);
std::string_view ControlName(Role role, GamepadFamily family);
/// Returns the gamepad's button that confirms or goes back; null without a gamepad.
const InputControl* Button(Gamepad* pad, Role role);

/// From now on, these actions use the buttons that are usual on the player's gamepad: some gamepads confirm with the
/// lower button, others with the right one.
void Register(const std::shared_ptr<InputActionSet>& asset);
void SetFamily(GamepadFamily family, bool labelSwapped);

}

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

GamepadFamily CurrentFamily(); // At rest: a caller
bool LabelSwapped();           // At rest: a caller

/// Returns the name under which the gamepad reports the button at that position.
std::string_view DeviceControl(std::string_view positionControl);
std::string_view ControlName(Role role, GamepadFamily family);
/// Returns the gamepad's button for a role; null without a gamepad.
const InputControl* Button(Gamepad* pad, Role role);

/// From now on, the face buttons of these actions follow the gamepad's family.
void Register(const std::shared_ptr<InputActionSet>& asset);
void SetFamily(GamepadFamily family, bool labelSwapped);

}

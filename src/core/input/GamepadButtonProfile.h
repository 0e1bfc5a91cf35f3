// Puts what the game understands onto the buttons where the player of a family of gamepads looks for it: some confirm
// with the lower button, others with the right one.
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

GamepadFamily CurrentFamily();
bool LabelSwapped();

/// Of the button that lies there, as the gamepad reports it.
std::string_view DeviceControl(std::string_view positionControl);
std::string_view ControlName(Role role, GamepadFamily family);
/// Null without a gamepad.
const InputControl* Button(Gamepad* pad, Role role);

/// Its face buttons follow the family from now on.
void Register(const std::shared_ptr<InputActionSet>& asset);
void SetFamily(GamepadFamily family, bool labelSwapped);

}

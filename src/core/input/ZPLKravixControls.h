// All gamepad actions of the game by name, with their default buttons: the map "Player" for fights, "UI" for menus.
// Listeners must enable the actions they use.
#pragma once

#include <memory>
#include <string_view>

class InputAction;
class InputActionSet;

namespace ZPLKravixControls {

const std::shared_ptr<InputActionSet>& Asset();
/// Null if there is no action of that name.
InputAction* Player(std::string_view action);
InputAction* UI(std::string_view action);

}

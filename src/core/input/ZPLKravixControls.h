// All gamepad actions of the game by name, with their default buttons. Those in the map "Player" are for fights, those
// in "UI" for menus. Listeners must enable the actions that they use.
#pragma once

#include <memory>
#include <string_view>

class InputAction;
class InputActionSet;

namespace ZPLKravixControls {

const std::shared_ptr<InputActionSet>& Asset();
/// Returns the action for fights with this name; null if there is none.
InputAction* Player(std::string_view action);
InputAction* UI(std::string_view action);

}

// All that the game understands of gamepads, by name, with the buttons that it ships with: the map "Player" in a fight,
// "UI" in menus. Whoever hears an action enables it.
#pragma once

#include <memory>
#include <string_view>

class InputAction;
class InputActionSet;

namespace ZPLKravixControls {

const std::shared_ptr<InputActionSet>& Asset();
/// Null when there is none of that name.
InputAction* Player(std::string_view action);
InputAction* UI(std::string_view action);

}

// All controls of the player, for lists that explain them.
#pragma once

#include "core/input/ButtonFace.h"

#include <string_view>
#include <vector>

struct ControlUse
{
    const char* text; // the key of the text that describes the control's function
    // The control's keys, and its buttons on a gamepad; both are empty for a heading.
    std::vector<ButtonFace> keys, buttons;
};

namespace ControlsGuide {

std::vector<ControlUse> InTheRing();
/// The gestures by mouse or touch. Each is shown like a key of the keyboard, but with a symbol instead of a letter.
std::vector<ControlUse> ByHand();
/// All controls, including those for quick-time events and menus.
std::vector<ControlUse> Everywhere();
/// The function of a gamepad's button in the ring, by its place: "buttonWest".
ControlUse OfButton(std::string_view control);

}

// All that a player can press, for lists that tell him.
#pragma once

#include "core/input/ButtonFace.h"

#include <string_view>
#include <vector>

struct ControlUse
{
    const char* text; // by its key
    // Empty for the heading of those that follow.
    std::vector<ButtonFace> keys, buttons;
};

namespace ControlsGuide {

std::vector<ControlUse> InTheRing();
/// And in quick-time events and menus.
std::vector<ControlUse> Everywhere();
/// Of a gamepad's button in the ring, by its place: "buttonWest".
ControlUse OfButton(std::string_view control);

}

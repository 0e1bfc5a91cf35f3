// What is printed on a button, as its owner sees it: a sign or a few letters, in the button's colour.
#pragma once

#include "core/input/GamepadFamily.h"
#include "engine/base/Color.h"
#include "engine/input/Key.h"

#include <string>
#include <string_view>
#include <vector>

struct ButtonFace
{
    std::string text;
    std::string sign; // a sprite, in place of the text
    Color color;
    bool isKey = true; // else it stands between two

    /// Of a gamepad's button, by its place: "buttonWest".
    static ButtonFace Of(std::string_view control, GamepadFamily family);
    /// Of a key, as the player's keyboard calls it.
    static ButtonFace Of(Key key);
    /// Of all buttons of the player's gamepad that do it in a fight, by the places that the game ships with.
    static std::vector<ButtonFace> ForAction(std::string_view action);
    bool IsEmpty() const { return text.empty() && sign.empty(); }
};

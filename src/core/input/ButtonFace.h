// The label of a key or button: a sign or a few letters, in the button's colour.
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
    std::string sign; // name of a sprite, which is shown in place of the text
    Color color;
    bool isKey = true; // false for a sign between two buttons, such as a plus

    /// Returns the label of a gamepad's button, given by its position, such as "buttonWest".
    static ButtonFace Of(std::string_view control, GamepadFamily family);
    /// Returns the label of a key on the player's own keyboard.
    static ButtonFace Of(Key key);
    /// Returns the labels of all buttons on the player's gamepad that trigger the action in a fight, in the default
    /// assignment.
    static std::vector<ButtonFace> ForAction(std::string_view action);
    bool IsEmpty() const { return text.empty() && sign.empty(); }
};

// Whose gamepads one is like: that decides what is printed on its buttons, and which of them confirms.
#pragma once

#include "engine/base/Enum.h"

enum class GamepadFamily : int
{
    Xbox,
    PlayStation,
    Nintendo
};
const EnumTable& NamesOf(GamepadFamily);

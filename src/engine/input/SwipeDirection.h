// The way a finger or a stick was pushed.
#pragma once

#include "engine/base/Enum.h"

enum class SwipeDirection : int
{
    None,
    Left,
    Right,
    Up,
    Down,
    UpLeft,
    UpRight,
    DownLeft,
    DownRight,
    Other // too far from all of these
};
const EnumTable& NamesOf(SwipeDirection);

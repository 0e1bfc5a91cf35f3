// What a fighter does while he stands so.
#pragma once

#include "engine/base/Enum.h"

enum class SubStates : int
{
    Resting,
    MovingForward,
    MovingBack,
    Blocking,
    Stunned
};
const EnumTable& NamesOf(SubStates);

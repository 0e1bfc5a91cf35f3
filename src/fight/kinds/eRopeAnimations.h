// How the ropes of the ring move.
#pragma once

#include "engine/base/Enum.h"

enum class eRopeAnimations : int
{
    NONE,
    RESET,
    Irish_Whip,
    Rope_Bounce,
    MAX = 549
};
const EnumTable& NamesOf(eRopeAnimations);

// What a move does with a prop of the ring.
#pragma once

#include "engine/base/Enum.h"

enum class eModifierState : int
{
    NONE,
    ENABLE,
    DISABLE,
    Clip_1,
    Clip_2,
    Clip_3,
    Clip_4,
    EFFECT_ONLY,
    Clip_5,
    Clip_6,
    MAX
};
const EnumTable& NamesOf(eModifierState);

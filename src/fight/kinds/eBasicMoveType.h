// What a basic move is for.
#pragma once

#include "engine/base/Enum.h"

enum class eBasicMoveType : int
{
    NONE,
    T2T_ATTACK_TAP,
    T2T_ATTACK_SWIPE,
    TRANSITION,
    TAG_TRANSITION_OUT,
    CHARGE,
    TAUNT,
    TAG_TRANSITION_IN,
    MAX
};
const EnumTable& NamesOf(eBasicMoveType);

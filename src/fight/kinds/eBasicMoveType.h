// The purpose of a basic move.
#pragma once

#include "engine/base/NamedEnum.h"

// Sorts basic moves by purpose and picks out the strikes among them.
NAMED_ENUM(eBasicMoveType, NONE, T2T_ATTACK_TAP, T2T_ATTACK_SWIPE, TRANSITION, TAG_TRANSITION_OUT, CHARGE, TAUNT,
           TAG_TRANSITION_IN, MAX)

constexpr bool IsStrike(eBasicMoveType type)
{
    // CHARGE doesn't count as a strike here, although it is a basic move too.
    return type == eBasicMoveType::T2T_ATTACK_TAP || type == eBasicMoveType::T2T_ATTACK_SWIPE;
}

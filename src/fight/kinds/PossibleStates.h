// How a fighter stands.
#pragma once

#include "engine/base/Enum.h"

enum class PossibleStates : int
{
    Stand,
    Crouch,
    StraightJump,
    ForwardJump,
    BackJump,
    Down
};
const EnumTable& NamesOf(PossibleStates);

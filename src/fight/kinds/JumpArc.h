// How far a jump has come.
#pragma once

#include "engine/base/Enum.h"

enum class JumpArc : int
{
    Any,
    TakeOff,
    Jumping,
    Top,
    Falling,
    Landing,
    Other
};
const EnumTable& NamesOf(JumpArc);

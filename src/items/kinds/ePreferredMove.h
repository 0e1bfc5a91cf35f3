// The kind of move that a fighter does best.
#pragma once

#include "engine/base/Enum.h"

enum class ePreferredMove : int
{
    NONE,
    ALL,
    STRIKE,
    CHARGE,
    SPECIAL,
    SIGNATURE,
    SUBMISSION,
    NODQ
};
const EnumTable& NamesOf(ePreferredMove);

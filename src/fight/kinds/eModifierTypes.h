// The props that stand in the ring for a move: chairs, tables, ladders.
#pragma once

#include "engine/base/Enum.h"

enum class eModifierTypes : int
{
    NONE,
    MAX = 296
};
const EnumTable& NamesOf(eModifierTypes);

// Which hits a countering link takes.
#pragma once

#include "engine/base/Enum.h"

enum class CounterMoveType : int
{
    MoveFilter,
    SpecificMove
};
const EnumTable& NamesOf(CounterMoveType);

// Which hits a countering link takes.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CounterMoveType, MoveFilter, SpecificMove)

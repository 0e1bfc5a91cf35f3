// The hits that a countering link can take.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CounterMoveType, MoveFilter, SpecificMove)

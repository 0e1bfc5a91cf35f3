// How a countering link chooses the hits that it answers: by a filter, or by one move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CounterMoveType, MoveFilter, SpecificMove)

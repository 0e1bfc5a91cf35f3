// Which hits a link to another move counters: those that pass a filter, or those of one move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CounterMoveType, MoveFilter, SpecificMove)

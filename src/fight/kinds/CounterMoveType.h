// A move can link to another one that counters a hit. This says which hits: all that pass a filter, or those of one
// move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CounterMoveType, MoveFilter, SpecificMove)

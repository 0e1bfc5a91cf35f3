// What a move does in the course of a special: it begins the special, succeeds, reverses it, leads to a pin, and so on.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eReversalResult, NONE, LOOP, SUCCESS, COUNTER, REVERSE, INIT_1, PIN, BASIC, INTRO, WIN, INIT_2,
           REACTION_REVERSE, LOOP_DAMAGE, MAX)

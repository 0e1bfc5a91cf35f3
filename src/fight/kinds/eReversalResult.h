// The role of a move in the course of a special, and how the special goes on.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eReversalResult, NONE, LOOP, SUCCESS, COUNTER, REVERSE, INIT_1, PIN, BASIC, INTRO, WIN, INIT_2,
           REACTION_REVERSE, LOOP_DAMAGE, MAX)

// The position in which a special holds the opponent until it is decided how the special goes on.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eLoopType, NONE, STANDING_DAZED, LADDER_VORK, IRISH_WHIP, STANDING_BEHIND, TOP_ROPE_GROUND, TURNBUCKLE,
           CRAB_START, MAX)

// The situation in which a special holds the opponent.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eLoopType, NONE, STANDING_DAZED, LADDER_VORK, IRISH_WHIP, STANDING_BEHIND, TOP_ROPE_GROUND, TURNBUCKLE,
           CRAB_START, MAX)

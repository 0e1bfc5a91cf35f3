// How the ropes of the ring move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRopeAnimations, NONE, RESET, Irish_Whip, Rope_Bounce, MAX = 549)

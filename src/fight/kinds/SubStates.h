// What a fighter does while he stands so.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(SubStates, Resting, MovingForward, MovingBack, Blocking, Stunned)

// What a fighter does within a state such as standing.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(SubStates, Resting, MovingForward, MovingBack, Blocking, Stunned)

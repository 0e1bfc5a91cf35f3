// The set of the ring's ropes that is animated.
// At rest: an arena with a second, denser set.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRopeControllerType, ROPES_DEFAULT, ROPES_DENSE, MAX)

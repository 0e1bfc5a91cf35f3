// The set of the ring's ropes that is animated.
// At rest: ROPES_DENSE, since no arena has a second, denser set yet.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRopeControllerType, ROPES_DEFAULT, ROPES_DENSE, MAX)

// Which of the ring's sets of ropes is animated.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRopeControllerType, ROPES_DEFAULT, ROPES_DENSE, MAX)

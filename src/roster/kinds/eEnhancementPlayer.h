// The side to which an enhancement applies.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnhancementPlayer, BOTH, PLAYER, AI)

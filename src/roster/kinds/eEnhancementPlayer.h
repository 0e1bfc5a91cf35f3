// For whom an enhancement counts.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnhancementPlayer, BOTH, PLAYER, AI)

// Whose numbers an enhancement changes: those of the player's fighters, of the computer's, or of both.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnhancementPlayer, BOTH, PLAYER, AI)

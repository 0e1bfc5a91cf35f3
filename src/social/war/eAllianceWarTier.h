// The tiers of alliances in wars, by rating. They decide the rewards.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAllianceWarTier, NONE = -1, TIER_1, TIER_2, TIER_3, TIER_4, TIER_5, TIER_6, TIER_7, TIER_8, TIER_9, TIER_10,
           MAX)

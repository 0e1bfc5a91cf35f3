// The tier of a material.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTierType, NONE, TIER_1, TIER_2, TIER_3, TIER_4, TIER_5, TIER_6, TIER_7, MAX)

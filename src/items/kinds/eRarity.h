// A character's stars.
#pragma once

#include "engine/base/NamedEnum.h"

// HERO stands between STAR_4 and STAR_5, so numbers aren't star counts.
NAMED_ENUM(eRarity, NONE = -1, STAR_1, STAR_2, STAR_3, STAR_4, HERO, STAR_5, STAR_6, STAR_7, RISING_STAR, MAX)

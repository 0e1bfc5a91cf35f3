// How the computer opponent's difficulty changes during a fight.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAIDifficultyArc,
           Classic, // the difficulty doesn't change
           Behaviour_LowRange, Behaviour_MidRange, Behaviour_HighRange, Linear_AI_Health, Linear_Opp_Health,
           BecomePerfect, DynamicDifficulty, MAX)

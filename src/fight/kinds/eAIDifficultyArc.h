// How the computer opponent's difficulty moves while a fight goes on.
#pragma once

#include "engine/base/Enum.h"

enum class eAIDifficultyArc : int
{
    Classic, // not at all
    Behaviour_LowRange,
    Behaviour_MidRange,
    Behaviour_HighRange,
    Linear_AI_Health,
    Linear_Opp_Health,
    BecomePerfect,
    DynamicDifficulty,
    MAX
};
const EnumTable& NamesOf(eAIDifficultyArc);

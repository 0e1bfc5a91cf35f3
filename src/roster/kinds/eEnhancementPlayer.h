// For whom an enhancement counts.
#pragma once

#include "engine/base/Enum.h"

enum class eEnhancementPlayer : int
{
    BOTH,
    PLAYER,
    AI
};
const EnumTable& NamesOf(eEnhancementPlayer);

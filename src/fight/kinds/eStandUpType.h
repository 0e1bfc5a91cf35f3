// From where a fighter gets up.
#pragma once

#include "engine/base/Enum.h"

enum class eStandUpType : int
{
    NONE,
    IsStanding,
    OnGround,
    IsAfterTagReaction,
    MAX
};
const EnumTable& NamesOf(eStandUpType);

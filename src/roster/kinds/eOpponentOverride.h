// Which numbers of an opponent were set by hand.
#pragma once

#include "engine/base/Enum.h"

enum class eOpponentOverride : int
{
    NONE,
    HEALTH,
    DAMAGE,
    HEALTH_DAMAGE,
    MAX
};
const EnumTable& NamesOf(eOpponentOverride);

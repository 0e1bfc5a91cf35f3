// Cards that raise a manager's rank: four grades for each manager.
#pragma once

#include "engine/base/Enum.h"

// At rest: a member for each manager and grade, from 0 on.
enum class eMgrRankUpTier : int
{
    NONE = -1,
    MAX = 44
};
const EnumTable& NamesOf(eMgrRankUpTier);

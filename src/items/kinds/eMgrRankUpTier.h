// Cards that raise a manager's rank. Each manager has four, one for each grade: the value is the manager's number times
// four, plus the grade.
#pragma once

#include "engine/base/Enum.h"

enum class eMgrRankUpTier : int
{
    NONE = -1,
    MAX = 44
};
const EnumTable& NamesOf(eMgrRankUpTier);

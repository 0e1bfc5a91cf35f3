// Cards that raise a manager's rank, of four grades for each manager: his number times four, and the grade.
#pragma once

#include "engine/base/Enum.h"

enum class eMgrRankUpTier : int
{
    NONE = -1,
    MAX = 44
};
const EnumTable& NamesOf(eMgrRankUpTier);

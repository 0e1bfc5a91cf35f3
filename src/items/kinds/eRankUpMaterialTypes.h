// What raises a fighter's rank: common materials, and those of each class.
#pragma once

#include "engine/base/Enum.h"

enum class eRankUpMaterialTypes : int
{
    BASIC,
    ADVANCED,
    BRAWLER,
    WILDCARD,
    TECHNICAL,
    POWERHOUSE,
    HIGHFLYER,
    SHOWMAN,
    LAST
};
const EnumTable& NamesOf(eRankUpMaterialTypes);

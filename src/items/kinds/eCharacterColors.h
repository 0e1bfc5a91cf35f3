// The class of a fighter, which has its colour.
#pragma once

#include "engine/base/Enum.h"

enum class eCharacterColors : int
{
    TRANSPERENT,
    BRAWLER,
    WILDCARD,
    TECHNICAL,
    POWERHOUSE,
    HIGHFLYER,
    SHOWMAN,
    MAX
};
const EnumTable& NamesOf(eCharacterColors);

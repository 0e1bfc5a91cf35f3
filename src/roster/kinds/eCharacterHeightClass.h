// How tall a character is.
#pragma once

#include "engine/base/Enum.h"

enum class eCharacterHeightClass : int
{
    HEIGHT_LEVEL_1,
    HEIGHT_LEVEL_2,
    HEIGHT_LEVEL_3,
    HEIGHT_LEVEL_4,
    HEIGHT_LEVEL_5,
    MAX
};
const EnumTable& NamesOf(eCharacterHeightClass);

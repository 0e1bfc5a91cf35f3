// The titles that a player may wear: TITLE_PERM_01 to 40 have the numbers from 0 on, TITLE_TEMP_01 to 60 the numbers
// after them.
#pragma once

#include "engine/base/Enum.h"

enum class eTitle : int
{
    NONE = -1,
    MAX = 100
};
const EnumTable& NamesOf(eTitle);

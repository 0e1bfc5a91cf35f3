// How a winner celebrates: the generic outros first, then those of single characters.
#pragma once

#include "engine/base/Enum.h"

enum class eOutroNames : int
{
    GENERIC_1,
    GENERIC_2,
    GENERIC_3,
    GENERIC_4,
    GENERIC_5
};
const EnumTable& NamesOf(eOutroNames);

// Products that are offered together: BASKET_1 to 12 have the numbers from 0 on.
#pragma once

#include "engine/base/Enum.h"

enum class eBasketCollectionType : int
{
    NONE = -1,
    MAX = 12
};
const EnumTable& NamesOf(eBasketCollectionType);

// The kinds of keys that open several loot cases.
#pragma once

#include "engine/base/Enum.h"

enum class eGachaSharedKeysType : int
{
    NONE = -1,
    STAR5_S_KEYS,
    STAR6_S_KEYS = 61,
    STAR7_S_KEYS,
    MAX
};
const EnumTable& NamesOf(eGachaSharedKeysType);

// The shows that a character belongs to. SPECIAL_1 to 18 are those of events.
#pragma once

#include "engine/base/Enum.h"

enum class eShowType : int
{
    NONE = -1,
    TORVEL,
    SKELDA,
    ICONS,
    FREE_AGENT,
    PLOVAN,
    SPECIAL_1 = 10,
    SPECIAL_2,
    SPECIAL_3,
    SPECIAL_4,
    SPECIAL_5,
    SPECIAL_6,
    SPECIAL_7,
    SPECIAL_8,
    SPECIAL_9,
    SPECIAL_10,
    SPECIAL_11,
    SPECIAL_12,
    SPECIAL_13,
    SPECIAL_14,
    SPECIAL_15,
    SPECIAL_16,
    SPECIAL_17,
    SPECIAL_18,
    ZOMBIE,
    HALL_OF_FAME,
    MAX
};
const EnumTable& NamesOf(eShowType);

// The rules of a match.
#pragma once

#include "engine/base/Enum.h"

enum class eMatchType : int
{
    NONE = -1,
    STANDARD,
    NoDQ,
    RANDOM,
    EVENT_A,
    CAGE,
    LADDER,
    ELIMINATION,
    SUBMISSION,
    EVENT_B,
    EVENT_C,
    MAX
};
const EnumTable& NamesOf(eMatchType);

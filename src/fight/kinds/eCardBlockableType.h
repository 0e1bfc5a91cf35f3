// Whether a move can be blocked.
#pragma once

#include "engine/base/Enum.h"

enum class eCardBlockableType : int
{
    UNBLOCKABLE,
    BLOCKABLE,
    TAG_TRANSITION
};
const EnumTable& NamesOf(eCardBlockableType);

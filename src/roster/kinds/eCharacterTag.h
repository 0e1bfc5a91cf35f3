// Tags for what wrestlers have in common besides shows and classes: TAG_1 to TAG_230.
#pragma once

#include "engine/base/Enum.h"

enum class eCharacterTag : int
{
    NONE,
    MAX = 231
};
const EnumTable& NamesOf(eCharacterTag);

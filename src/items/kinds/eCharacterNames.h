// Who a character is, whatever the stars.
#pragma once

#include "engine/base/Enum.h"

// At rest: the names of the roster, from 0 on.
enum class eCharacterNames : int
{
    None = -1,
    MAX = 357
};
const EnumTable& NamesOf(eCharacterNames);

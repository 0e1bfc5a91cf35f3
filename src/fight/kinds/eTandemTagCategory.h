// With whom a tag move of two partners works.
#pragma once

#include "engine/base/Enum.h"

enum class eTandemTagCategory : int
{
    Generic,
    CharacterSpecific
};
const EnumTable& NamesOf(eTandemTagCategory);

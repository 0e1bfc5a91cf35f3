// How far the fighters are from each other.
#pragma once

#include "engine/base/Enum.h"

enum class CharacterDistance : int
{
    Any,
    VeryClose,
    Close,
    Mid,
    Far,
    VeryFar,
    Other
};
const EnumTable& NamesOf(CharacterDistance);

// Sizes of forces and pauses.
#pragma once

#include "engine/base/Enum.h"

enum class Sizes : int
{
    None,
    Small,
    Medium,
    High
};
const EnumTable& NamesOf(Sizes);

// The visual effects of a fight.
#pragma once

#include "engine/base/Enum.h"

enum class eVFXName : int
{
    None,
    Weak,
    Medium,
    Heavy,
    Block,
    MAX = 524
};
const EnumTable& NamesOf(eVFXName);

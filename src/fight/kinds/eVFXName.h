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
    FX_Ground_Impact_Normal = 300,
    FX_Ground_Impact_Heavy = 301,
    MAX = 524
};
const EnumTable& NamesOf(eVFXName);

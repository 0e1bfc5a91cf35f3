// The visual effects of a fight.
#pragma once

#include "engine/base/Enum.h"

// Numbers the effects with wide gaps: Block is 4 and FX_Trail_Normal 15, so a value below MAX may
// name none.
enum class eVFXName : int
{
    None,
    Weak,
    Medium,
    Heavy,
    Block,
    FX_Trail_Normal = 15,
    FX_Trail_Heavy = 16,
    FX_Arena_Confetti = 286,
    FX_Ground_Impact_Normal = 300,
    FX_Ground_Impact_Heavy = 301,
    FX_Ground_Impact_Light = 302,
    MAX = 524
};
const EnumTable& NamesOf(eVFXName);

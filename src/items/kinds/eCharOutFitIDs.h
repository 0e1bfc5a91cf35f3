// The outfits that can be worn in place of a character's own.
#pragma once

#include "engine/base/Enum.h"

enum class eCharOutFitIDs : int
{
    None,
    TitanCrimson,
    FalconNight,
    JuniperRoyal,
    Max
};
const EnumTable& NamesOf(eCharOutFitIDs);

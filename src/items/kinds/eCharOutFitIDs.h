// The outfits that can be worn in place of a character's own.
#pragma once

#include "engine/base/Enum.h"

// At rest: the outfits of the roster, from 1 on.
enum class eCharOutFitIDs : int
{
    None
};
const EnumTable& NamesOf(eCharOutFitIDs);

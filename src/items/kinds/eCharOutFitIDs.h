// The outfits that can be worn in place of a character's own.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharOutFitIDs, None, TitanCrimson, FalconNight, JuniperRoyal, Max)

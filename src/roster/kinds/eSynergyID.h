// The synergies between members of a team: one for each class, one for wrestlers who belong to the Authority, and 76
// others that have numbers instead of names.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eSynergyID, None = -1, CLASS_BRAWLER = 4, CLASS_WILDCARD, CLASS_TECHNICAL, CLASS_POWERHOUSE, CLASS_HIGHFLYER,
           CLASS_SHOWMAN, AUTHORITY = 29, MAX = 83, FEATURED)

// The synergies between members of a squad: those of the classes, that of the authority, and 76 others that only have
// numbers.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eSynergyID, None = -1, CLASS_BRAWLER = 4, CLASS_WILDCARD, CLASS_TECHNICAL, CLASS_POWERHOUSE, CLASS_HIGHFLYER,
           CLASS_SHOWMAN, AUTHORITY = 29, MAX = 83, FEATURED)

// Materials that raise a fighter's rank: common ones, and those of each class.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRankUpMaterialTypes, BASIC, ADVANCED, BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN, LAST)

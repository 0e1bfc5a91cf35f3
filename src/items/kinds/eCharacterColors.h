// The class of a fighter, which has its colour.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterColors, TRANSPERENT, BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN, MAX)

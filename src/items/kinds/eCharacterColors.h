// The classes of fighters, each of which has a colour.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterColors, TRANSPERENT, BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN, MAX)

// How tall a character is.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterHeightClass, HEIGHT_LEVEL_1, HEIGHT_LEVEL_2, HEIGHT_LEVEL_3, HEIGHT_LEVEL_4, HEIGHT_LEVEL_5, MAX)

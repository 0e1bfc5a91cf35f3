// Who a character is, whatever the stars. Later ones take the numbers between.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterNames, None = -1, Titan = 2, Granite, Baker, Polar, Falcon, Comet, Oak, Juniper = 11, MAX = 357)

// Who a character is, whatever the stars. tools/wrestlers.py writes it.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterNames, None = -1, Titan = 2, Granite = 3, Baker = 4, Polar = 5, Falcon = 6, Comet = 7, Oak = 8,
           Juniper = 11, MAX = 357)

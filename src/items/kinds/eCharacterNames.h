// The wrestlers, independent of their stars. Written by tools/wrestlers.py.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCharacterNames, None = -1, Titan = 2, Granite = 3, Baker = 4, Polar = 5, Falcon = 6, Comet = 7, Oak = 8,
           Juniper = 11, Walrus = 12, Thistle = 13, Anvil = 14, Ray = 15, Thunder = 16, Mantis = 17, Scarecrow = 18,
           Velvet = 19, MAX = 357)

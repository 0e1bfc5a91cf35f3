// Places on a prop of the ring to which effects are attached.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eModifierHelpers, None, Mod_00, Mod_01, Mod_02, Mod_03, Mod_04, Mod_05, Mod_06, Mod_07, Mod_08, Mod_09,
           Mod_10, Mod_11, Mod_12, Mod_13, Mod_14, Mod_15)

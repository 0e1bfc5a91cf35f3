// Places on a weapon to which effects are attached.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eWeaponHelpers, None, Wea_00, Wea_01, Wea_02, Wea_03, Wea_04, Wea_05, Wea_06, Wea_07, Wea_08, Wea_09, Wea_10)

// Pictures for the player's profile: PROFILE_01 to 90 have the numbers from 0 on.
#pragma once

#include "engine/base/Enum.h"

enum class eProfileIcon : int
{
    NONE = -1,
    MAX = 90
};
const EnumTable& NamesOf(eProfileIcon);

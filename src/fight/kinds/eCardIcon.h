// The icon on a card.
#pragma once

#include "engine/base/Enum.h"

enum class eCardIcon : int
{
    NONE,
    AERIAL,
    HOLD,
    STRIKE,
    THROW,
    WEAPON,
    SMASH,
    KICK,
    CHOKE
};
const EnumTable& NamesOf(eCardIcon);

// The versions of a card that a spoken line belongs to.
#pragma once

#include "engine/base/Enum.h"

enum class eVOPlayStages : int
{
    ALL,
    NORMAL,
    MODIFIERS,
    WEAPONS,
    MODIFIERS_AND_WEAPONS
};
const EnumTable& NamesOf(eVOPlayStages);

// Which of the player's pools of energy is meant.
#pragma once

#include "engine/base/Enum.h"

enum class eEnergyMode : int
{
    DEFAULT,
    ALLIANCE_EVENTS,
    ALLIANCE_WAR,
    MAX
};
const EnumTable& NamesOf(eEnergyMode);

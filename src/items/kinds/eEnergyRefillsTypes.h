// How much energy a refill gives.
#pragma once

#include "engine/base/Enum.h"

enum class eEnergyRefillsTypes : int
{
    ENERGY_REFILLS_UNITS,
    ENERGY_REFILLS_MAX,
    LAST
};
const EnumTable& NamesOf(eEnergyRefillsTypes);

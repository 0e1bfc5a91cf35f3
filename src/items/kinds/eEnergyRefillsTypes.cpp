/*
 * Names the two kinds of refill; LAST is one past them.
 */
#include "items/kinds/eEnergyRefillsTypes.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eEnergyRefillsTypes)
{
    static const EnumTable names{{"ENERGY_REFILLS_UNITS", 0}, {"ENERGY_REFILLS_MAX", 1}, {"LAST", 2}};
    return names;
}

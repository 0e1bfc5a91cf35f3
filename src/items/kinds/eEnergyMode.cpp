/*
 * Names the energy pools, numbered from 0; MAX is their count.
 */
#include "items/kinds/eEnergyMode.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eEnergyMode)
{
    static const EnumTable names{{"DEFAULT", 0}, {"ALLIANCE_EVENTS", 1}, {"ALLIANCE_WAR", 2}, {"MAX", 3}};
    return names;
}

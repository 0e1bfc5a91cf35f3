// The characters of the packaged tables.
#pragma once

#include "fight/FightTypes.h"
#include "items/kinds/eRarity.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

// Registers the fight types before the tables are first used, and does both just once for all
// callers.
inline const CharMasterCollection& StarterRoster()
{
    static const Warehouse& tables = (RegisterFightTypes(), Warehouse::Current());
    return tables.m_CharMasterCollection;
}

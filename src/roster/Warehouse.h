// All master tables of the game: wrestlers, managers, synergies, talents and their ladders. They are read while the
// game starts and don't change afterwards.
#pragma once

#include "engine/scene/Routine.h"
#include "roster/managers/TeamManager.h"
#include "roster/master/CharMasterCollection.h"
#include "roster/master/VsCharWeightMatrix.h"
#include "roster/ranks/CharRankConfigCollection.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/talents/TalentCollection.h"

class Warehouse
{
public:
    /// The game manager's tables; if no game runs, tables that are read at the first call.
    static const Warehouse& Current();

    /// Reads all tables in several parts, while the game shows its start screen.
    Routine Initialiaze();
    /// Reads all tables at once, without the server's changes to single entries.
    void InitializeNow();

    CharRankConfigCollection m_CharRankConfigCollection;
    SynergyCollection m_synergyCollection;
    CharMasterCollection m_CharMasterCollection;
    TalentCollection m_TalentCollection;
    TalentTreeCollection m_TalentTreeCollection;
    TeamManagerCollection m_TeamManagerCollection;
    VsCharWeightMatrix m_VsCharWeightData;

private:
    void LoadTables();
    void PrepareTables();
    void ReplaceMismatchedTables();
};

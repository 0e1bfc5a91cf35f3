// All tables of the game's masters: who and what there is. Read while the game starts; afterwards nothing in them
// changes.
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
    /// The game manager's; without a game around, one that is read when first asked for.
    static const Warehouse& Current();

    /// Reads all of them, step by step while the game shows its start.
    Routine Initialiaze();
    /// The same at once, without what a server has changed of single entries.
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
    void KeepToWhatFits();
};

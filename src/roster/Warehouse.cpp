#include "roster/Warehouse.h"

#include "engine/scene/Wait.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/GameBalancingPlugin.h"

const Warehouse& Warehouse::Current()
{
    if (const auto* tables = GameManager::Manager<Warehouse>()) return *tables;
    static Warehouse* own = nullptr;
    if (!own) {
        own = new Warehouse;
        own->InitializeNow();
    }
    return *own;
}

void Warehouse::LoadTables()
{
    m_CharRankConfigCollection.Load();
    m_synergyCollection.Load();
    m_CharMasterCollection.Load();
    m_TalentCollection.Load();
    m_TalentTreeCollection.Load();
    m_TeamManagerCollection.Init();
    m_VsCharWeightData.Initialize();
}

/// Prepares all tables after they were read. The order matters: wrestlers refer to the tables that are prepared before
/// theirs.
void Warehouse::PrepareTables()
{
    m_synergyCollection.InitializeData();
    m_CharMasterCollection.MergeMasterOverrideCollection();
    m_CharMasterCollection.InitializeData(m_CharRankConfigCollection, m_synergyCollection);
}

/// Replaces the server's tables by the packaged ones if they don't fit together, since rows of some tables refer to
/// rows of others.
void Warehouse::ReplaceMismatchedTables()
{
    if (m_CharMasterCollection.IsComplete()) return;
    GameLog::Error("The tables of characters, ranks and levels don't fit together: the packaged ones count");
    GameBalancingPlugin::RefuseDownloaded("CharacterFiles");
    LoadTables();
    PrepareTables();
    m_CharMasterCollection.RemoveUnranked();
}

void Warehouse::InitializeNow()
{
    LoadTables();
    PrepareTables();
}

Routine Warehouse::Initialiaze()
{
    co_await NextFrame();
    LoadTables();
    co_await m_synergyCollection.CheckAndMergeSynergyCollectionLite();
    co_await m_CharMasterCollection.CheckAndMergeCharMasterLite();
    PrepareTables();
    ReplaceMismatchedTables();
}

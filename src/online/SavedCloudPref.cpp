#include "online/SavedCloudPref.h"

#include "engine/data/JsonRecords.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"

SavedCloudPref& SavedCloudPref::Current() { return *GameManager::Manager<SavedCloudPref>(); }

bool SavedCloudPref::Load(const Json& saved)
{
    const auto data = ParseRecord<PrefValues::Dictionary>(saved.Write());
    if (!data) return false;
    m_data = saved;
    MergerLocalAndCloudPrefData(*data);
    return true;
}

void SavedCloudPref::SyncDataWithCloudPref(const PrefValues::Dictionary& data)
{
    m_data = ToJson(data);
    PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
}

#include "player/save/PlayerSaveData.h"

#include "game/GameManager.h"

void PlayerSaveData::MarkDirty(eSave dirty)
{
    if (GameManager::m_instance && GameManager::m_instance->m_saveData)
        GameManager::m_instance->m_saveData->SetDirty(dirty, false, false);
}

void PlayerSaveData::SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer) { m_dirty = m_dirty | dirty; }

void PlayerSaveData::Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal)
{
    SetDirty(eSave::ALL, bForcedLocal, bForcedServer);
}

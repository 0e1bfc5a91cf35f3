#include "player/AllianceAccess.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "game/kinds/eGameMode.h"
#include "player/save/PlayerSaveData.h"

bool AllianceAccess::IsAllowed()
{
    if (RemoteSwitches::Get().BlockAllianceMode) return false;
    const auto& rules = GameVariables::Instance().m_allianceData;
    const std::string country = GameManager::m_instance ? GameManager::m_instance->m_countryCode : "";
    return rules.AllowInAllCountries || (!country.empty() && Text::Contains(rules.AllowedCountries, country)) ||
           HasViewed();
}

bool AllianceAccess::HasViewed() { return GameManager::IsUnlocked(eGameMode::ALLIANCE_EVENT); }

void AllianceAccess::MarkAsViewed()
{
    if (HasViewed()) return;
    GameManager::Unlock(eGameMode::ALLIANCE_EVENT);
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
}

#include "player/AllianceAccess.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "game/kinds/eGameMode.h"
#include "player/save/PlayerSaveData.h"

static std::string EntryOfAlliances() { return Text::Format(";{0};", static_cast<int>(eGameMode::ALLIANCE_EVENT)); }

bool AllianceAccess::IsAllowed()
{
    if (RemoteSwitches::Get().BlockAllianceMode) return false;
    const auto& rules = GameVariables::Instance().m_allianceData;
    const std::string country = GameManager::m_instance ? GameManager::m_instance->m_countryCode : "";
    return rules.AllowInAllCountries || (!country.empty() && Text::Contains(rules.AllowedCountries, country)) ||
           HasViewed();
}

bool AllianceAccess::HasViewed()
{
    return GameManager::m_instance && Text::Contains(GameManager::m_instance->ModesUnlocked, EntryOfAlliances());
}

void AllianceAccess::NoteView()
{
    if (HasViewed() || !GameManager::m_instance) return;
    GameManager::m_instance->ModesUnlocked += EntryOfAlliances();
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
}

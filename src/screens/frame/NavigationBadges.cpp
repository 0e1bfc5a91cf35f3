#include "screens/frame/NavigationBadges.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "fight/flow/ModeProgression.h"
#include "game/GameManager.h"
#include "items/tables/Gacha.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/AllianceAccess.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/store/PanelMenuStore.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceSeason.h"
#include "ui/framework/Badge.h"

#include <algorithm>
#include <iterator>

/// Returns the events of a mode that the player can enter and still has time for.
static EventManager::Events OpenEvents(eGameMode mode)
{
    constexpr int64_t tooLate = 60;
    const int64_t now = GameManager::TimeInSeconds();
    EventManager::Events events = EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started);
    std::erase_if(events, [&](const EventManager::EventPtr& event) {
        return !event->AwaitsPlayer() || (!event->league->IsEndless && event->league->TimeRemaining(now) <= tooLate);
    });
    return events;
}

static EventManager::Events EventsAt(NavigationState place)
{
    if (NavigationBadges::IsLocked(place)) return {};
    if (place == NavigationState::VERSUS) return OpenEvents(eGameMode::PVP_EVENT);
    if (place != NavigationState::EVENTS) return {};
    EventManager::Events events = OpenEvents(eGameMode::PVE_EVENT);
    std::ranges::move(OpenEvents(eGameMode::CAMPAIGN_EVENT), std::back_inserter(events));
    return events;
}

static int Squad()
{
    const PlayerData& player = PlayerData::Current();
    const size_t count = player.m_newOwnedCharacters.size() + player.m_ownedTeamManagers.m_newOwnedTeamManagers.size();
    return static_cast<int>(count);
}

static int Vexhold()
{
    const auto cage = VexholdProgressionData::Of(VexholdProgressionData::FindForPlayer());
    return cage && cage->GetUserNeedsToTakeAction() ? -1 : 0;
}

/// The mode that a level opens at the place; NONE if the place is open from the beginning.
static eGameMode ModeAt(NavigationState place)
{
    return place == NavigationState::VERSUS     ? eGameMode::PVP_EVENT
           : place == NavigationState::EVENTS   ? eGameMode::PVE_EVENT
           : place == NavigationState::VEXHOLD  ? eGameMode::VEXHOLD
           : place == NavigationState::ALLIANCE ? eGameMode::ALLIANCE_EVENT
                                                : eGameMode::NONE;
}

int NavigationBadges::UnlockLevelOf(NavigationState place) { return UnlockLevelOf(ModeAt(place)); }

int NavigationBadges::UnlockLevelOf(eGameMode mode)
{
    const GameVariables& variables = GameVariables::Instance();
    switch (mode) {
    case eGameMode::PVP_EVENT:
        return variables.VersusUnlockLevel;
    case eGameMode::PVE_EVENT:
        return variables.PvEEventUnlockLevel;
    case eGameMode::ALLIANCE_EVENT:
        return variables.AllianceUnlockLevel;
    case eGameMode::VEXHOLD:
        return variables.VHUnlockLevel;
    default:
        return 1;
    }
}

/// Whether the player can't go to a place in the menus yet. A place that a level has opened stays open, even if the
/// game later requires a higher level.
bool NavigationBadges::IsLocked(NavigationState place)
{
    const bool canMeetOthers = AllianceAccess::IsAllowed() && QV_ServerLayer::IsEnabled();
    if (place == NavigationState::ALLIANCE && !canMeetOthers) return true;
    return !GameManager::IsUnlocked(ModeAt(place)) && PlayerData::Level() < UnlockLevelOf(place);
}

/// Whether to mark a place as new. The squad is new until the player has looked at the managers there, who are easily
/// overlooked; alliances are new until the player joins one.
bool NavigationBadges::IsNew(NavigationState place)
{
    if (place == NavigationState::ALLIANCE) {
        const QV_AsyncMultiplayer* backend = QV_AsyncMultiplayer::Instance();
        return !IsLocked(place) && QV_AsyncMultiplayer::IsInitialized() && !backend->player->HasJoinedClan();
    }
    return place == NavigationState::SQUAD && !ModeProgression::IsNewcomer() &&
           PlayerPrefsManager::GetInt("MANGER_NEW_BADGE") == 0;
}

bool NavigationBadges::HasAllianceEvents()
{
    return AllianceManager::MyClan() && AllianceSeason::activeSeason() &&
           !OpenEvents(eGameMode::ALLIANCE_EVENT).empty();
}

int NavigationBadges::CountFor(NavigationState place)
{
    if (IsLocked(place)) return 0;
    switch (place) {
    case NavigationState::SQUAD:
        return Squad();
    case NavigationState::VERSUS:
        return static_cast<int>(EventsAt(place).size()) +
               PlayerProgressionData::Current().m_PvPProgressionData.m_TagModeUnPlayed;
    case NavigationState::EVENTS:
        return static_cast<int>(EventsAt(place).size());
    case NavigationState::ALLIANCE:
        return PanelMenuAllianceHome::HasNews() || HasAllianceEvents() ? -1 : 0;
    case NavigationState::VEXHOLD:
        return Vexhold();
    case NavigationState::LOOT:
        return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetAllGachaClaimStateQuantity(
            eGachaTabType::ALL);
    case NavigationState::STORE:
        return PanelMenuStore::GetNavBadge();
    default:
        return 0;
    }
}

/// Returns a name for each thing that a badge counts. An event is named by its league, since the next event often
/// begins as another ends; other things are just numbered.
static std::vector<std::string> ThingsAt(NavigationState place, int count)
{
    std::vector<std::string> things;
    for (const EventManager::EventPtr& event : EventsAt(place)) things.push_back(event->league->id);
    const int others = count - static_cast<int>(things.size());
    for (int i = 0; i < others; ++i) things.push_back(std::to_string(i));
    return things;
}

int NavigationBadges::Shown(NavigationState place, bool isThere)
{
    const int count = CountFor(place);
    if (place == NavigationState::LOOT) return count;
    if (IsNew(place)) return 0; // a place with the "new" mark needs no number
    if (count < 0) return count;
    const std::string setting = "LookedAt" + EnumText(place), before = PlayerPrefsManager::GetString(setting);
    const std::vector<std::string> things = ThingsAt(place, count), known = Text::Split(before, ",");
    std::vector<std::string> seen = things;
    if (!isThere) std::erase_if(seen, [&](const std::string& thing) { return !Contains(known, thing); });
    if (const std::string now = Text::Join(seen, ","); now != before) PlayerPrefsManager::SetString(setting, now);
    return Dot(static_cast<int>(things.size() - seen.size()));
}

int NavigationBadges::Dot(int count) { return ModeProgression::IsNewcomer() ? 0 : Badge::Dot(count); }

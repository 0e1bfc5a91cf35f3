#include "screens/DeepLinks.h"

#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "player/inbox/InboxMessage.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "screens/store/PanelMenuStore.h"

#include <algorithm>

static constexpr std::string_view scheme = "zplkravix://";

UIManager::MenuState DeepLinks::ScreenOf(UIFeedNavigation target)
{
    using enum UIManager::MenuState;
    switch (target) {
    case UIFeedNavigation::ZARUVEROZE:
    case UIFeedNavigation::TEAM_MANAGER_TAB:
        return SQUAD;
    case UIFeedNavigation::STORY:
        return STORY;
    case UIFeedNavigation::EVENTS:
        return EVENTS;
    case UIFeedNavigation::LOOT_CASES:
    case UIFeedNavigation::LOOT_STASH:
    case UIFeedNavigation::LOOT_ITEMS:
    case UIFeedNavigation::LOOT_GACHA:
        return LOOT;
    case UIFeedNavigation::SETTINGS:
        return SETTINGS;
    case UIFeedNavigation::PVP_MODE:
        return VERSUS;
    case UIFeedNavigation::ALLIANCE_MODE:
        return ALLIANCE;
    case UIFeedNavigation::SEASON_PASS_OBJECTIVES:
        return OBJECTIVES;
    case UIFeedNavigation::COLLECTIONS:
        return COLLECTION;
    case UIFeedNavigation::NONE:
    case UIFeedNavigation::SOCIAL: // he is there
    case UIFeedNavigation::GET_MORE_GAMES:
        return NULL_;
    default:
        return STORE;
    }
}

void DeepLinks::Open(UIFeedNavigation target, const std::string& productID)
{
    using enum UIFeedNavigation;
    if (target == LOOT_CASES) return PanelMenuLoot::ShowLoot(eLootState::GACHA);
    if (target == LOOT_STASH) return PanelMenuLoot::ShowLoot(eLootState::STASH);
    if (target == LOOT_ITEMS) return PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    if (target == SEASON_PASS_OBJECTIVES) return PanelMenuObjectives::ShowObjectives(eObjectivesState::SEASON);
    const UIManager::MenuState screen = ScreenOf(target);
    if (screen == UIManager::MenuState::STORE) return PanelMenuStore::ShowStoreProduct(productID);
    UIManager::OnMenuUITransitionEvent(screen);
}

/// Links lead to a few places only, and home with every other name.
static void FollowTo(const std::string& place, const std::string& event, const std::string& productID)
{
    using enum UIFeedNavigation;
    static constexpr UIFeedNavigation linked[] = {STORY,      EVENTS,     STORE,    LOOT_CASES,
                                                  LOOT_STASH, LOOT_ITEMS, PVP_MODE, ALLIANCE_MODE};
    const auto target = Utility::ParseEnum(NONE, place);
    if (target == EVENTS && !event.empty()) return PanelMenuEventTypeSelection::ShowEvent(event);
    if (std::ranges::find(linked, target) != std::end(linked)) return DeepLinks::Open(target, productID);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
}

/// The place, an event in it and a product, of which the last two may be left out: "STORE//PACK_1", "EVENTS/OpenRing".
void DeepLinks::Follow(const std::string& link)
{
    if (!link.starts_with(scheme) || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    std::vector<std::string> parts = Text::Split(link.substr(scheme.size()), "/");
    parts.resize(3);
    if (std::string place = Text::Trim(parts[0]); !place.empty()) FollowTo(place, parts[1], parts[2]);
}

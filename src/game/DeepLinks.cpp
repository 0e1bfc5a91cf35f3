// Addresses that lead to some place in the game: zplkravix://STORE//PACK_1.
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/store/PanelMenuStore.h"
#include "ui/framework/UIManager.h"

static constexpr std::string_view scheme = "zplkravix://";

/// HOME for every other name.
static UIManager::MenuState PlaceCalled(std::string_view name)
{
    using enum UIManager::MenuState;
    static constexpr std::pair<std::string_view, UIManager::MenuState> places[] = {
        {"STORY", STORY},     {"EVENTS", EVENTS}, {"LOOT_CASES", LOOT}, {"LOOT_STASH", LOOT},
        {"LOOT_ITEMS", LOOT}, {"STORE", STORE},   {"PVP_MODE", VERSUS}, {"ALLIANCE_MODE", ALLIANCE},
    };
    auto place = std::ranges::find(places, name, &std::pair<std::string_view, UIManager::MenuState>::first);
    return place == std::end(places) ? HOME : place->second;
}

/// The place, an event in it and a product, of which the last two may be left out: "STORE//PACK_1".
// At rest: the event.
void GameManager::FollowDeepLink()
{
    if (m_DeepLinkingUrl.empty() || UIManager::GetStateMenu() < UIManager::MenuState::HOME) return;
    std::string link = std::exchange(m_DeepLinkingUrl, {});
    if (!link.starts_with(scheme) || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    std::vector<std::string> parts = Text::Split(link.substr(scheme.size()), "/");
    parts.resize(3);
    std::string place = Text::Trim(parts[0]);
    if (place.empty()) return;
    PanelMenuStore::calledProduct = parts[2];
    UIManager::OnMenuUITransitionEvent(PlaceCalled(place));
}

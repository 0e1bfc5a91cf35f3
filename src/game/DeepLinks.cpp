// Addresses that lead to some place in the game: zplkravix://STORE.
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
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

// At rest: the event, the case or the offer that an address may name behind the place.
void GameManager::FollowDeepLink()
{
    if (m_DeepLinkingUrl.empty() || UIManager::GetStateMenu() < UIManager::MenuState::HOME) return;
    std::string link = std::exchange(m_DeepLinkingUrl, {});
    if (!link.starts_with(scheme) || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    std::string place = Text::Trim(Text::Split(link.substr(scheme.size()), "/")[0]);
    if (!place.empty()) UIManager::OnMenuUITransitionEvent(PlaceCalled(place));
}

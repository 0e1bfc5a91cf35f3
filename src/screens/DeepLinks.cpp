#include "screens/DeepLinks.h"

#include "engine/data/Text.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/store/PanelMenuStore.h"
#include "ui/framework/UIManager.h"

static constexpr std::string_view scheme = "zplkravix://";

/// HOME for every other name.
static UIManager::MenuState PlaceCalled(std::string_view name)
{
    using enum UIManager::MenuState;
    static constexpr std::pair<std::string_view, UIManager::MenuState> places[] = {
        {"STORY", STORY}, {"EVENTS", EVENTS}, {"PVP_MODE", VERSUS}, {"ALLIANCE_MODE", ALLIANCE}};
    auto place = std::ranges::find(places, name, &std::pair<std::string_view, UIManager::MenuState>::first);
    return place == std::end(places) ? HOME : place->second;
}

static void Open(const std::string& place, const std::string& event, const std::string& productID)
{
    if (place == "EVENTS" && !event.empty()) return PanelMenuEventTypeSelection::ShowEvent(event);
    if (place == "STORE") return PanelMenuStore::ShowStoreProduct(productID);
    if (place == "LOOT_CASES") return PanelMenuLoot::ShowLoot(eLootState::GACHA);
    if (place == "LOOT_STASH") return PanelMenuLoot::ShowLoot(eLootState::STASH);
    if (place == "LOOT_ITEMS") return PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    UIManager::OnMenuUITransitionEvent(PlaceCalled(place));
}

/// The place, an event in it and a product, of which the last two may be left out: "STORE//PACK_1", "EVENTS/OpenRing".
void DeepLinks::Follow(const std::string& link)
{
    if (!link.starts_with(scheme) || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    std::vector<std::string> parts = Text::Split(link.substr(scheme.size()), "/");
    parts.resize(3);
    if (std::string place = Text::Trim(parts[0]); !place.empty()) Open(place, parts[1], parts[2]);
}

/*
 * Turns a navigation target, a game mode or a link into an opened menu screen. One table in Find
 * connects each target with its screen and, where needed, a function that picks the tab or item;
 * ScreenOf and Open both rely on it. OpenLink cuts a link into a place and a Wish, OpenPlace
 * checks the place against a short list, and Open does the rest. OpenerOfMode works apart from the
 * table and returns a function to be called later.
 */
#include "screens/DeepLinks.h"

#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/data/bytes/Encoding.h"
#include "items/kinds/eHealKitType.h"
#include "modes/events/EventManager.h"
#include "player/inbox/InboxMessage.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/quests/PanelMenuCollection.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/versus/PanelMenuVersus.h"
#include "services/platform/OpenedLinks.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelNotificationText.h"

#include <algorithm>

using DeepLinks::Wish;
using To = UIFeedNavigation;
using Menu = UIManager::MenuState;

namespace {

/// A screen of the menu, and how to open the right tab or item in it.
struct Place
{
    UIFeedNavigation target;
    UIManager::MenuState screen;
    void (*open)(const Wish&) = nullptr; // opens the tab or item; null: the screen opens as the player left it
};

}

// The tab is a template argument, so that each variant is a plain function without state and fits
// the function pointer in Place.
template <eLootState tab> static void ShowLoot(const Wish&) { PanelMenuLoot::ShowLoot(tab); }

/// Opens the store with the named product, or else the section that sells this kind of item.
template <eItemCategory category, int subType = -1> static void ShowStore(const Wish& wish)
{
    // A product that the store doesn't know, or an empty name, falls through to the category, so
    // the player still lands in a fitting section.
    if (StoreDataManager::Current().GetStoreDataItem(wish.product))
        PanelMenuStore::ShowStoreProduct(wish.product, wish.isClose);
    else
        PanelMenuStore::ShowStoreCategory(category, subType);
}

static void ShowStoreTab(const Wish& wish)
{
    // Here the product holds two numbers instead of a name: "1,3" means display 1 and section 3.
    // Any other count of numbers, or a part that isn't a number, gives -1 and opens nothing.
    const std::vector<std::string> numbers = Text::Split(wish.product, ",");
    const int display = numbers.size() == 2 ? Text::ToInt(numbers[0]).value_or(-1) : -1;
    const int section = numbers.size() == 2 ? Text::ToInt(numbers[1]).value_or(-1) : -1;
    if (display < 0 || section < 0) return;
    // Converted only after the check above, as a negative section would become a huge index.
    const auto tab = static_cast<size_t>(section);
    // The display serves only to check the section; the tab is opened by its section alone.
    if (StoreDataManager::Current().GetStoreSectionValid(tab, static_cast<eStoreDisplay>(display)))
        PanelMenuStore::ShowStoreTab(tab);
}

static const Place* Find(To target)
{
    using enum eItemCategory;
    using Kit = eHealKitType;
    // Static, because Find returns pointers into this table that are used after it has ended. The
    // lambdas must not capture anything, or they wouldn't convert to the function pointer.
    static constexpr Place places[] = {
        {To::ZARUVEROZE, Menu::SQUAD},
        {To::TEAM_MANAGER_TAB, Menu::SQUAD, [](const Wish&) { PanelMenuSquadInfo::ShowManagers(); }},
        {To::STORY, Menu::STORY},
        {To::EVENTS, Menu::EVENTS, [](const Wish& wish) { PanelMenuEventTypeSelection::ShowEvent(wish.event); }},
        {To::PVP_MODE, Menu::VERSUS, [](const Wish& wish) { PanelMenuVersus::ShowModesFor(wish.event); }},
        {To::ALLIANCE_MODE, Menu::ALLIANCE},
        {To::LOOT_CASES, Menu::LOOT, ShowLoot<eLootState::GACHA>},
        {To::LOOT_STASH, Menu::LOOT, ShowLoot<eLootState::STASH>},
        {To::LOOT_ITEMS, Menu::LOOT, ShowLoot<eLootState::INVENTORY>},
        {To::LOOT_GACHA, Menu::LOOT},
        {To::STORE, Menu::STORE, ShowStore<ITEM_BUNDLE>},
        {To::STORE_GOLD, Menu::STORE, ShowStore<CURRENCY, 0>},
        {To::STORE_LOOTCASES, Menu::STORE, ShowStore<GACHA>},
        {To::STORE_HEAL, Menu::STORE, ShowStore<HEAL_REVIVE_KIT, static_cast<int>(Kit::HEAL_KIT_XL)>},
        {To::STORE_REVIVE, Menu::STORE, ShowStore<HEAL_REVIVE_KIT, static_cast<int>(Kit::REVIVE_KIT)>},
        {To::STORE_HEAL_TEAM, Menu::STORE, ShowStore<HEAL_REVIVE_KIT, static_cast<int>(Kit::TEAM_HEAL_KIT)>},
        {To::STORE_REVIVE_TEAM, Menu::STORE, ShowStore<HEAL_REVIVE_KIT, static_cast<int>(Kit::TEAM_REVIVE_KIT)>},
        {To::STORE_BOOST, Menu::STORE, ShowStore<BOOSTS>},
        {To::STORE_ENERGY, Menu::STORE, ShowStore<ENERGY_REFILLS>},
        {To::STORE_OFFERS, Menu::STORE,
         [](const Wish& wish) { PanelMenuStore::ShowStoreProduct(wish.product, wish.isClose); }},
        {To::STORE_FEATURED, Menu::STORE, [](const Wish&) { PanelMenuStore::ShowStoreTab(0); }},
        {To::STORE_TAB, Menu::STORE, ShowStoreTab},
        {To::SETTINGS, Menu::SETTINGS},
        {To::SOCIAL, Menu::SOCIAL},
        {To::SEASON_PASS_OBJECTIVES, Menu::OBJECTIVES,
         [](const Wish&) { PanelMenuObjectives::ShowObjectives(eObjectivesState::SEASON); }},
        {To::GET_MORE_GAMES, Menu::HOME, [](const Wish&) { MoreGamesPromotion::ShowMoreGames(); }},
        {To::COLLECTIONS, Menu::COLLECTION, [](const Wish&) { PanelMenuCollection::ShowCollection(); }},
    };
    // Takes the first entry with this target, so a second entry for the same one would have no
    // effect.
    const Place* place = std::ranges::find(places, target, &Place::target);
    return place == std::end(places) ? nullptr : place;
}

UIManager::MenuState DeepLinks::ScreenOf(UIFeedNavigation target)
{
    const Place* place = Find(target);
    return place ? place->screen : UIManager::MenuState::NULL_;
}

void DeepLinks::Open(UIFeedNavigation target, const Wish& wish)
{
    const Place* place = Find(target);
    // There are three outcomes: a target without an entry shows a text; an entry with an opener
    // runs it if its screen can be found; anything else just changes the screen. STORY, for
    // example, has no opener, so the wish is ignored there.
    if (!place)
        PanelNotificationText::AttemptShowText(Texts::Get("k_COMES_LATER"));
    else if (place->open && MenuScreens::Of(place->screen))
        place->open(wish);
    else
        UIManager::OnMenuUITransitionEvent(place->screen);
}

std::function<void()> DeepLinks::OpenerOfMode(eGameMode mode, const std::string& league)
{
    // Both helpers capture by value, since the functions they return are called after this one has
    // ended.
    const auto open = [](Menu screen) { return [screen] { UIManager::OnMenuUITransitionEvent(screen); }; };
    const auto showAlliance = [](eAllianceHomeState tab) { return [tab] { PanelMenuAllianceHome::Show(tab); }; };
    switch (mode) {
    case eGameMode::STORY_MODE:
        return open(Menu::STORY);
    case eGameMode::PVE_EVENT:
    case eGameMode::CAMPAIGN_EVENT:
    case eGameMode::ROAD_TO_GLORY:
        // Without a league there is no single event to show, so the events of the mode are listed
        // instead.
        if (league.empty()) return [mode] { PanelMenuEventTypeSelection::ShowEvents(mode); };
        return [league] { PanelMenuEventTypeSelection::ShowEvent(league); };
    case eGameMode::PVP_EVENT:
        return [league] { PanelMenuVersus::ShowModesFor(league); };
    case eGameMode::PVP_SEASONS:
        return open(Menu::VERSUS);
    case eGameMode::VEXHOLD:
        return open(Menu::VEXHOLD);
    case eGameMode::QUEST:
        return [league] {
            // The event is looked up when the function is called, not when it is made, so it
            // reflects the events at that moment. If none is found, the quests open with NONE.
            const auto event = EventManager::Current().GetEventWRTLeagueID(league);
            PanelMenuObjectives::ShowQuests(event ? event->objQuestMode : eQuestType::NONE);
        };
    case eGameMode::ALLIANCE_EVENT:
    case eGameMode::ALLIANCE_SEASONS:
        return showAlliance(eAllianceHomeState::EVENTS);
    case eGameMode::ALLIANCE_WAR:
    case eGameMode::ALLIANCE_WAR_SEASONS:
        return showAlliance(eAllianceHomeState::WAR);
    default:
        // An empty function: callers must test it first, because calling it would throw
        // std::bad_function_call.
        return {};
    }
}

/// Links can lead to these places only; any other name leads home.
static void OpenPlace(const std::string& place, const Wish& wish)
{
    static constexpr To linked[] = {To::STORY,      To::EVENTS,     To::STORE,    To::LOOT_CASES,
                                    To::LOOT_STASH, To::LOOT_ITEMS, To::PVP_MODE, To::ALLIANCE_MODE};
    // A name that can't be parsed becomes NONE, which isn't in the list and so leads home. The
    // same happens to targets that Find knows but links may not use, such as SETTINGS.
    const auto target = Utility::ParseEnum(To::NONE, place, true);
    if (std::ranges::find(linked, target) != std::end(linked)) return DeepLinks::Open(target, wish);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
}

/// Reads the part of a link after the "?".
static void ReadQuery(const std::string& query, Wish& wish)
{
    // Split before decoding, so that an encoded "&" inside a value doesn't cut it in two.
    for (const std::string& field : Text::Split(query, "&")) {
        const size_t sign = field.find('=');
        // Only the key is put in lower case; the value keeps its spelling. Without a "=", substr
        // takes the whole field, and the next check skips it.
        const std::string key = Text::ToLower(field.substr(0, sign));
        if (sign == field.npos || (key != "event_id" && key != "product_id")) continue;
        (key == "event_id" ? wish.event : wish.product) = Text::Trim(Encoding::FromUrl(field.substr(sign + 1)));
    }
}

/// Opens the place that a link names. A link may also name an event or a product there: "STORE//PACK_1",
/// "EVENTS/OpenRing", or "events?event_id=OpenRing".
void DeepLinks::OpenLink(const std::string& link)
{
    // Links with another scheme are ignored, without even opening the home screen.
    if (!link.starts_with(OpenedLinks::scheme)) return;
    const std::vector<std::string> halves =
        Text::Split(link.substr(OpenedLinks::scheme.size(), link.find('#') - OpenedLinks::scheme.size()), "?");
    std::vector<std::string> parts = Text::Split(halves[0], "/");
    // Makes sure that parts[1] and parts[2] exist: "EVENTS/OpenRing" gets an empty third part,
    // which leaves the product empty. Parts after the third are cut off.
    parts.resize(3);
    Wish wish{.product = parts[2], .event = parts[1]};
    // Read after the path, so an event or product in the query replaces the one from the path.
    if (halves.size() > 1) ReadQuery(halves[1], wish);
    // A link without a place does nothing, whereas an unknown place leads home.
    if (std::string place = Text::Trim(parts[0]); !place.empty()) OpenPlace(place, wish);
}

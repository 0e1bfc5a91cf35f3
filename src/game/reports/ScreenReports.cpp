// The player's current and previous screen: "LOOT|GACHA|LIST", "EVENTS|SELECT_NODE|EV12_NODE3_HARD".
#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/ScreenFields.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VersusMode.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/settings/PanelMenuSettings.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "services/analytics/ReportCatalogue.h"
#include "ui/framework/MenuScreens.h"

#include <fmt/format.h>

using MenuState = UIManager::MenuState;

namespace {

/// What the text that names a screen in a report should contain. Reports use three variants of this text.
struct Wish
{
    bool isSource = false; // whether to name the screen from which the player came, rather than the current one
    bool isNew = false;    // whether to use the short form, as most reports do; a few older ones use longer words
    bool withPlace = false;
};

/// The screen that belongs to this state of the menu; null if it doesn't exist at the moment.
template <class Screen> const Screen* ScreenOf(MenuState state)
{
    const MenuScreens::Row* row = MenuScreens::Of(state);
    UIManager* manager = UIManager::GetInstance();
    PanelBase* panel = row && manager ? manager->GetMenuScreen(row->layout) : nullptr;
    return panel ? panel->Object().Get<Screen>() : nullptr;
}

std::string With(const std::string& screen, const std::string& more)
{
    return more.empty() ? screen : screen + "|" + more;
}

eMapStep StepOf(MenuState state)
{
    const auto* screen = ScreenOf<PanelMenuMapMode>(state);
    return screen ? screen->State() : eMapStep::NONE;
}

std::string EventPlace(const Wish& wish)
{
    const bool isCampaign = GameManager::Mode() == eGameMode::CAMPAIGN_EVENT;
    const bool takesCampaign = isCampaign && wish.isSource && wish.isNew;
    const auto event = takesCampaign ? EventManager::EventBeingPlayed(eGameMode::CAMPAIGN_EVENT)
                                     : EventManager::Current().CurrentEvent();
    if (!event || !event->league) return {};
    const std::string league = "EV" + event->league->id;
    const auto way = wish.withPlace ? PvEProgressionData::Of(event) : nullptr;
    if (!way) return league;
    const ModeProgression::Place place = way->GetPlace();
    const std::string there = fmt::format("{}_NODE{}_{}", league, place.node, EnumText(place.target));
    return isCampaign ? fmt::format("{}_{}", there, way->m_currentEpisodeIndex) : there;
}

std::string InEvents(const Wish& wish)
{
    const auto* events = ScreenOf<PanelMenuMapMode>(MenuState::EVENTS);
    const eMapStep step = events ? events->State() : eMapStep::NONE;
    if (step == eMapStep::NONE) return "EVENTS";
    if (step == eMapStep::OVERVIEW) return "EVENTS|EVENTS";
    const std::string screen = With("EVENTS|" + EnumText(step), EventPlace(wish));
    if (step != eMapStep::SELECT_NODE || wish.isSource) return screen;
    const auto& event = EventManager::Current().CurrentEvent();
    const auto way = event ? PvEProgressionData::Of(event) : nullptr;
    const auto episode = way ? way->Episode() : nullptr;
    EpisodeDifficulty* map = episode ? episode->GetDifficulty(way->m_currentDifficultyIndex) : nullptr;
    return QVA::GetOrGateSuffix(map ? map->GetNode(events->Node()) : nullptr) + screen;
}

std::string InStory(const Wish& wish)
{
    const eMapStep step = StepOf(MenuState::STORY);
    if (step == eMapStep::NONE || step == eMapStep::OVERVIEW) return "STORY";
    return With("STORY|" + EnumText(step), wish.withPlace ? QVA::GetStoryModeStatus(QVA::Form::Short) : "");
}

std::string InLoot()
{
    const auto* loot = ScreenOf<PanelMenuLoot>(MenuState::LOOT);
    if (!loot || loot->State() == eLootState::NONE) return "LOOT";
    const std::string tab = "LOOT|" + EnumText(loot->State());
    const bool hasCases = loot->State() != eLootState::INVENTORY && loot->State() != eLootState::STASH;
    return hasCases ? tab + "|" + EnumText(loot->GachaState()) : tab;
}

std::string InAlliance(const Wish& wish)
{
    const eMapStep step = wish.isSource && !wish.isNew ? StepOf(MenuState::ALLIANCE) : eMapStep::NONE;
    if (step == eMapStep::NONE) return "ALLIANCE";
    return "ALLIANCE|" + (step == eMapStep::OVERVIEW ? "EVENTS" : EnumText(step));
}

std::string Described(MenuState state, const Wish& wish)
{
    const QVA::Form form = wish.isSource && wish.isNew ? QVA::Form::Short : QVA::Form::Full;
    switch (state) {
    case MenuState::SQUAD: {
        const auto* squad = ScreenOf<PanelMenuSquadInfo>(state);
        return "SQUAD|" + EnumText(squad ? squad->State() : eSquadInfoState::NONE);
    }
    case MenuState::STORY:
        return InStory(wish);
    case MenuState::ALLIANCE:
        return InAlliance(wish);
    case MenuState::VERSUS:
        return With("VERSUS", QVA::GetPVPModeStatus(form, VersusMode::Current().Mode));
    case MenuState::EVENTS:
        return InEvents(wish);
    case MenuState::LOOT:
        return InLoot();
    case MenuState::SETTINGS: {
        const auto* settings = ScreenOf<PanelMenuSettings>(state);
        return "SETTINGS|" + EnumText(settings ? settings->State() : eSettingsState::NONE);
    }
    default:
        return EnumText(state);
    }
}

std::string CurrentScreen(const Wish& wish)
{
    using enum UIManager::UIState;
    switch (UIManager::GetState()) {
    case GAME:
        return EnumText(UIManager::GetStateGame());
    case MENU:
        return Described(UIManager::GetStateMenu(), wish);
    case LOAD:
        return "LOAD";
    case INTRO:
        return "INTRO";
    case INITIALIZATION:
        return "INITIALIZATION";
    default:
        return "NULL";
    }
}

std::string SourceScreen(const Wish& wish)
{
    if (UIManager::GetStateMenuPrev() != MenuState::NULL_) return Described(UIManager::GetStateMenuPrev(), wish);
    return UIManager::GetState() == UIManager::UIState::GAME ? EnumText(UIManager::GetStateGame())
                                                             : EnumText(UIManager::GetStateMenu());
}

}

std::string QVA::GetCurrentScreen(bool onlyscreenName) { return CurrentScreen({.withPlace = !onlyscreenName}); }
std::string QVA::GetSourceScreen(bool onlyscreenName)
{
    return SourceScreen({.isSource = true, .withPlace = !onlyscreenName});
}
std::string QVA::GetSourceScreen_New(bool onlyscreenName)
{
    return SourceScreen({.isSource = true, .isNew = true, .withPlace = !onlyscreenName});
}

void QVA::PutPieces(std::vector<std::string>& fields, std::string_view text, std::initializer_list<size_t> places)
{
    const std::vector<std::string> pieces = Text::Split(text, "|");
    size_t next = 0;
    for (const size_t place : places)
        if (next < pieces.size()) fields[place] = pieces[next++];
}

void ScreenReports()
{
    using Reports::AddValue;
    AddValue("screen", [] { return QVA::GetCurrentScreen(true); });
    // the player's screen, and the place in the current mode
    AddValue("place", [] { return QVA::GetCurrentScreen(false); });
    AddValue("sourcePlace", [] { return QVA::GetSourceScreen(false); });
}

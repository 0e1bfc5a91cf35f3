#include "screens/frame/PanelMenuNavigation.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/layout/Template.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventManager.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigationObject.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "services/analytics/Reports.h"
#include "ui/framework/HomeClickTracker.h"

#include <algorithm>

using MenuState = UIManager::MenuState;

LISTED_COMPONENT(PanelMenuNavigation);

namespace {

struct Place
{
    const char* sprite;
    const char* text;
    MenuState screen;
    int ClickData::* clicks;
    const char* look; // the name under which the place's colours for panels and its backdrop are found
};

constexpr Place places[] = {
    {"NavHome", "k_NAV_HOME", MenuState::HOME, &ClickData::Home, ""},
    {"NavSquad", "k_NAV_MYTEAM", MenuState::SQUAD, &ClickData::MyTeam, ""},
    {"NavStory", "k_NAV_STORY", MenuState::STORY, &ClickData::Story, "Story"},
    {"NavVersus", "k_NAV_VERSUS", MenuState::VERSUS, &ClickData::Versus, "Versus"},
    {"NavEvents", "k_NAV_EVENTS", MenuState::EVENTS, &ClickData::Events, "Events"},
    {"NavAlliance", "k_NAV_ALLIANCE", MenuState::ALLIANCE, &ClickData::Alliance, "Alliance"},
    {"NavChampionship", "k_MODE_VH", MenuState::VEXHOLD, &ClickData::Championship, "Cage"},
    {"NavLoot", "k_NAV_LOOT", MenuState::LOOT, &ClickData::Loot, "Loot"},
    {"NavStore", "k_NAV_STORE", MenuState::STORE, &ClickData::Store, "Store"},
};

const Place& PlaceOf(NavigationState state) { return places[static_cast<size_t>(state)]; }

/// Whether the screen belongs to Versus. The lobby does: it has no button of its own, since Versus leads to it.
bool IsInVersus(MenuState state) { return state >= MenuState::LOCAL_MULTIPLAYER && state <= MenuState::RIVALS; }

}

void PanelMenuNavigation::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objNav, navTheme);
    SKIPPED(f, navObjects);
}

std::string PanelMenuNavigation::GetNavigationText(NavigationState state) { return Texts::Get(PlaceOf(state).text); }
const char* PanelMenuNavigation::GetNavigationSprite(NavigationState state) { return PlaceOf(state).sprite; }
std::string PanelMenuNavigation::Look() { return PlaceOf(_state).look; }

/// Returns the place to which a screen belongs. For screens that belong to none, this is the place from which the
/// player came.
NavigationState PanelMenuNavigation::GetNavigationState(MenuState state)
{
    if (IsInVersus(state)) state = MenuState::VERSUS;
    auto buttonOf = [](MenuState screen) { return std::ranges::find(places, screen, &Place::screen) - places; };
    auto button = buttonOf(state);
    if (button == std::ssize(places) || state == MenuState::STORE) button = buttonOf(UIManager::GetStateMenuPrev());
    return button == std::ssize(places) ? NavigationState::HOME : static_cast<NavigationState>(button);
}

SceneObject* PanelMenuNavigation::GetNavigationObject(NavigationState state) const
{
    auto index = static_cast<size_t>(state);
    return index < navObjects.size() ? &navObjects[index]->Object() : nullptr;
}

void PanelMenuNavigation::InitializePanel()
{
    navObjects = Templates::MakeMany<PanelMenuNavigationObject>("03_UI_Assets/Prefabs/Menu/PanelMenuNavigationObject",
                                                                *objNav, std::size(places), "Nav_{0}");
    auto nameAll = [this] {
        for (size_t i = 0; i < navObjects.size(); ++i) navObjects[i]->InitializeNav(static_cast<NavigationState>(i));
    };
    nameAll();
    untilDestroyed.Add(Texts::Changed(), this, [this, nameAll] {
        nameAll();
        ShowBadges();
    });
    ShiftNavigationObjects(GetNavigationState(UIManager::GetStateMenu()), true);
    untilDestroyed.Add(Screen::SizeChanged(), this, [this] { ShiftNavigationObjects(_state, true); });
    untilDestroyed.Add(OnAttemptNavigationEvent, this, &PanelMenuNavigation::OnAttemptNavigation);
    const auto follow = [this](MenuState state) {
        const Place* place = std::ranges::find(places, state, &Place::screen);
        if (place != std::end(places)) ShiftNavigationObjects(static_cast<NavigationState>(place - places), false);
        if (IsInVersus(state)) ShiftNavigationObjects(NavigationState::VERSUS, false);
        OnRefreshNavigation(_state); // updates the badge, since the player now looks at what it counts
        PanelPopupModeUnlocked::ForgetModeOf(state);
    };
    untilDestroyed.Add(UIManager::OnMenuUITransitionEvent, this, follow);
    untilDestroyed.Add(UIManager::OnMenuUITransitionEventForgetPrevState, this, follow);
    untilDestroyed.Add(OnRefreshNavigationEvent, this, &PanelMenuNavigation::OnRefreshNavigation);
}

void PanelMenuNavigation::DestroyPanel()
{
    navObjects.clear();
    SpriteAtlas::SetLook({});
}

void PanelMenuNavigation::PrepareEnablePanel(bool instant)
{
    ShiftNavigationObjects(GetNavigationState(UIManager::GetStateMenu()), instant);
    ShowBadges();
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { ShowBadges(); });
    sinceFilled.Add(EventManager::OnEventStatusChanged, this, [this](const auto&, QV_LeagueStatus) { ShowBadges(); });
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, [this](const auto&) { ShowBadges(); });
}

void PanelMenuNavigation::ShowBadges()
{
    for (size_t i = 0; i < navObjects.size(); ++i) OnRefreshNavigation(static_cast<NavigationState>(i));
}

void PanelMenuNavigation::ShiftNavigationObjects(NavigationState newState, bool instant)
{
    constexpr float seconds = 0.175f;
    constexpr float slots = std::size(places) + 1; // the wide button takes two slots
    const float all = UIManager::GetRelativeSize().x, slot = all / slots;
    float x = -all / 2.0f;
    for (size_t i = 0; i < navObjects.size(); ++i) {
        bool isActive = static_cast<NavigationState>(i) == newState;
        float width = isActive ? 2.0f * slot : slot;
        navObjects[i]->ShiftNav(x + width / 2.0f, width, instant ? 0.0f : seconds, isActive);
        x += width;
    }
    _state = newState;
    SpriteAtlas::SetLook(Look());
    OnLookChangedEvent();
    navTheme->SetActive(RemoteSwitches::Get().IsSpecialThemeEnabled && newState != NavigationState::LOOT);
}

void PanelMenuNavigation::OnAttemptNavigation(NavigationState newState)
{
    if (GetInTransition()) return;
    if (PlaceOf(newState).screen == UIManager::GetStateMenu()) return OnPressedAgainEvent(newState);
    HomeClickTracker::CountClick(PlaceOf(newState).clicks);
    if (PlaceOf(newState).screen == MenuState::STORE) Reports::Record("OnIAPStore");
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    UIManager::OnMenuUITransitionEvent(PlaceOf(newState).screen);
}

void PanelMenuNavigation::OnRefreshNavigation(NavigationState state)
{
    PanelMenuNavigationObject& button = *navObjects[static_cast<size_t>(state)];
    button.SetBadge(NavigationBadges::Shown(state, state == _state));
    button.SetNewBadge(NavigationBadges::IsNew(state));
    const bool needsServer = state == NavigationState::ALLIANCE && !QV_ServerLayer::IsEnabled();
    button.SetLocked(NavigationBadges::IsLocked(state), !needsServer);
}

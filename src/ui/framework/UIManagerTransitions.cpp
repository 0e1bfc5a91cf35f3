// Changes of screens: the menu's screens, of which one is shown at a time, and the panels in a fight.
#include "core/audio/AudioManager.h"
#include "core/helpers/AnrContext.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Texts.h"
#include "engine/scene/Loop.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/DropDown.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"
#include "services/platform/NativeToast.h"
#include "ui/framework/Guide.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/SmallMenu.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/input/ScreenKeyboard.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <map>

// Gives the event that can take over the back key on a screen; GoBackInMenu raises it in place of
// GoBack if it has subscribers. The lookup creates an empty event for a state not asked for
// before, and a map keeps references to its elements valid as others are added.
Event<>& UIManager::BackEvent(MenuState state)
{
    // The map is never deleted, so it can still be used while static objects are destroyed at
    // exit.
    static auto& events = *new std::map<MenuState, Event<>>;
    return events[state];
}

void UIManager::Show(Panel panel)
{
    // A panel that hasn't been loaded is skipped, so callers needn't know which panels exist.
    if (this->*panel) (this->*panel)->Enable(false);
}
void UIManager::Hide(Panel panel, bool instant)
{
    if (this->*panel) (this->*panel)->Disable(instant);
}

// --- The menu's screens

bool UIManager::CanShow(MenuState state)
{
    // These two states may be entered without a row in MenuScreens; any other state without one is
    // refused by OnMenuUITransition.
    bool hasNoneOfItsOwn = state == MenuState::NULL_ || state == MenuState::INTRO;
    return hasNoneOfItsOwn || MenuScreens::Of(state);
}

// Both halves of the transition run while _stateMenu still holds the old state. It is stored
// afterwards, and only then do AdaptMusic and the home screen's event follow, since they rely on
// the new one.
void UIManager::OnMenuUITransition(MenuState state)
{
    if (state == _stateMenu) return;
    if (!CanShow(state)) {
        GameLog::Error("No screen is listed for " + EnumText(state));
        return PanelNotificationText::AttemptShowText(Texts::Get("k_COMES_LATER"));
    }
    AnrContext::OnMenuState(EnumText(state));
    // Keeps each state in the way back at most once. With HOME, STORY in the list and EVENTS
    // shown, going to STORY leaves HOME, EVENTS.
    std::erase(_wayBack, state);
    if (_stateMenu > MenuState::INTRO) _wayBack.push_back(_stateMenu);
    TransitionOffMenu(_stateMenu, state);
    TransitionOnMenu(_stateMenu, state);
    _stateMenu = state;
    AdaptMusic();
    if (state == MenuState::HOME) OnHomeScreenEnteredEvent();
}

/// Makes the music more intense on screens that lead to fights.
void UIManager::AdaptMusic()
{
    using enum MenuState;
    constexpr float seconds = 1.5f;
    if (_stateMenu <= INTRO) return;
    // The ranges depend on the order of the enum: a state inserted between VERSUS and VEXHOLD, or
    // after LOCAL_MULTIPLAYER, gets the intense music too.
    const bool areNear =
        _stateMenu == STORY || (_stateMenu >= VERSUS && _stateMenu <= VEXHOLD) || _stateMenu >= LOCAL_MULTIPLAYER;
    AudioManager::Instance().SetMusicIntensity(areNear ? 1 : 0, seconds, true);
}

void UIManager::OnMenuUITransitionForgetPrevState(MenuState state)
{
    if (state == _stateMenu) return;
    OnMenuUITransition(state);
    // Cleared after the transition, because that has just added the screen being left.
    _wayBack.clear();
}

// Searches the way back from its newest entry and skips screens that aren't marked as places. If
// the list is HOME, STORY and STORY isn't a place, the result is HOME.
UIManager::MenuState UIManager::GetStateMenuPrev()
{
    const auto isPlace = [](MenuState state) {
        const MenuScreens::Row* row = MenuScreens::Of(state);
        return row && row->isPlace;
    };
    const auto last = std::find_if(_wayBack.rbegin(), _wayBack.rend(), isPlace);
    return last == _wayBack.rend() ? MenuState::NULL_ : *last;
}

void UIManager::GoBack()
{
    // Remembered because the transition puts the screen being left into the way back. Unless it is
    // erased again below, two screens could lead back to each other forever: from EVENTS back to
    // STORY, the list HOME, STORY becomes HOME, EVENTS and finally HOME.
    const MenuState left = _stateMenu;
    _isGoingBack = true;
    OnMenuUITransitionEvent(GetWayBack());
    _isGoingBack = false;
    std::erase(_wayBack, left);
}

void UIManager::TransitionOffMenu(MenuState prevState, MenuState newState)
{
    // Only the step from the title screen to no screen at all is instant; other changes let the
    // old screen play its animation.
    if (m_menuScreen) m_menuScreen->Disable(prevState == MenuState::INTRO_TOUCH && newState == MenuState::NULL_);
    // Stays null until the next screen is shown, which takes at least a frame if that screen must
    // first be created.
    m_menuScreen = nullptr;
}

void UIManager::TransitionOnMenu(MenuState prevState, MenuState newState)
{
    // The background and the player's panel are shown on entering the menu and stay during later
    // changes between screens.
    bool isFirst = prevState == MenuState::NULL_ || prevState == MenuState::INTRO;
    if (isFirst && newState > MenuState::INTRO) {
        Show(&UIManager::_pnlMenuBackground);
        Show(&UIManager::_pnlMenuPlayer);
    }
    // The mode is set before the screen is enabled. FirstScreen reads it after a fight, so
    // PVP_EVENT leads back to VERSUS.
    if (newState == MenuState::VERSUS) GameManager::SetMode(eGameMode::PVP_EVENT);
    if (newState == MenuState::VEXHOLD) GameManager::SetMode(eGameMode::VEXHOLD);
    ShowMenuScreen(newState);
}

/// Shows the screen of a state. If the player goes to another screen before this one has been created, it isn't shown.
void UIManager::ShowMenuScreen(MenuState state)
{
    const MenuScreens::Row* row = MenuScreens::Of(state);
    if (!row) return;
    auto show = [this](PanelBase& screen) {
        m_menuScreen = screen;
        screen.Enable(false);
    };
    // A screen that exists is shown without the check below, which would fail here:
    // OnMenuUITransition hasn't stored the new state yet. The delayed callback runs in a later
    // frame, when it has.
    if (PanelBase* screen = GetMenuScreen(row->layout)) return show(*screen);
    UseMenuScreen(row->layout, [state, show](PanelBase& screen) {
        if (_stateMenu == state) show(screen);
    });
}

// --- Screens over other screens

void UIManager::OpenOver(PanelBase& below, const std::string& layout, std::function<void(PanelBase&)> open)
{
    // Lets the callback notice that the panel below was closed in the meantime, even if it is open
    // again. If the count is 2 now and CloseOver raises it to 3, the screen isn't opened; IsOpen
    // alone would miss that.
    const int closed = m_timesClosed[&below];
    UseMenuScreen(layout, [this, below = Ref(below), closed, open = std::move(open)](PanelBase& screen) {
        if (!below || !below->IsOpen() || m_timesClosed[below.Get()] != closed) return;
        // Registered before it is opened, so that GetOver and HideOver already find it while open
        // runs.
        PutOver(*below, screen);
        open(screen);
    });
}

void UIManager::PutOver(PanelBase& below, PanelBase& screen)
{
    // Drops entries whose lower panel is gone, and the screen's own earlier entry, so that a
    // screen lies over one panel at a time.
    std::erase_if(m_over, [&](const Over& each) { return !each.below || each.screen == &screen; });
    m_over.push_back({screen, below});
}

PanelBase* UIManager::GetOver(const PanelBase& below, const std::string& layout) const
{
    // There is one screen per layout, shared by the panels that open it. That it exists doesn't
    // mean that it lies over this panel, so the list is asked as well.
    PanelBase* screen = GetMenuScreen(layout);
    const auto isIt = [&](const Over& each) { return each.below == &below && each.screen == screen; };
    return screen && std::ranges::any_of(m_over, isIt) ? screen : nullptr;
}

// Hides the screens but keeps their entries, so they still count as lying over the panel;
// CloseOver also forgets them.
void UIManager::HideOver(const PanelBase& below, bool instant)
{
    for (const Over& each : std::vector<Over>(m_over)) // a copy is used, since hiding a screen may close those over it
        if (each.below == &below && each.screen && each.screen->IsOpen()) each.screen->Disable(instant);
}

void UIManager::CloseOver(const PanelBase& below)
{
    // Must come before the entries are erased, since HideOver finds the screens through them.
    // Raising the count then cancels calls of OpenOver that are still waiting for their screen.
    HideOver(below, false);
    ++m_timesClosed[&below];
    std::erase_if(m_over, [&](const Over& each) { return each.below == &below; });
}

// --- The bars around them

/// Shows or hides one of the menu's bars. If it is already visible, its animation isn't repeated.
static void Toggle(const Ref<PanelBase>& panel, bool toggle, bool instant)
{
    // During a transition the call is passed on even if the panel is active as wanted, because it
    // may be on its way to the opposite.
    if (!panel || (panel->GetActive() == toggle && !panel->GetInTransition())) return;
    if (toggle)
        panel->Enable(instant);
    else
        panel->Disable(instant);
}

void UIManager::ToggleBackground(bool background, bool nav)
{
    Toggle(_pnlMenuBackground, background, false);
    ToggleNavigation(nav, false);
}

void UIManager::ToggleNavigation(bool toggle, bool instant)
{
    // While the guide leads the player, a request to show the bar hides it instead.
    Toggle(_pnlMenuNavigation, toggle && !Guide::IsLeading(), instant);
}

bool UIManager::NavigationActive() const { return _pnlMenuNavigation && _pnlMenuNavigation->GetActive(); }
PanelBase* UIManager::GetNavigation() const { return _pnlMenuNavigation.Get(); }
PanelBase* UIManager::GetPlayer() const { return _pnlMenuPlayer.Get(); }

// --- The panels of a fight

void UIManager::OnGameUITransition(GameState state)
{
    if (state == _stateGame) return;
    AnrContext::OnFightUIState(EnumText(state));
    _stateGamePrev = _stateGame;
    TransitionOffGame(_stateGame, state);
    TransitionOnGame(_stateGame, state);
    _stateGame = state;
}

void UIManager::TransitionOffGame(GameState prevState, GameState newState)
{
    auto isNew = [&](auto... states) { return ((newState == states) || ...); };
    // Pause and cheats lie over the fight, so its panels stay. An event keeps the player's panel
    // and hides only the special one; TransitionOnGame mirrors these cases and must be changed
    // together with them.
    if (prevState == GameState::FIGHT && !isNew(GameState::PAUSE, GameState::CHEAT)) {
        if (isNew(GameState::ENDGAME)) Hide(&UIManager::_pnlGameNotification);
        if (!isNew(GameState::EVENT)) Hide(&UIManager::_pnlGamePlayer);
        Hide(&UIManager::_pnlGameSpecial);
    }
    // The player's panel was left visible for the event, so it has to be hidden here when the
    // fight doesn't resume.
    if (prevState == GameState::EVENT && isNew(GameState::ENDGAME, GameState::RESULTS, GameState::REWARDS)) {
        Hide(&UIManager::_pnlGamePlayer);
        Hide(&UIManager::_pnlGameNotification);
    }
    if (prevState == GameState::PAUSE) Hide(&UIManager::_pnlGamePause);
    // Which results panel was chosen isn't stored, so all three are hidden.
    if (prevState == GameState::RESULTS) {
        Hide(&UIManager::_pnlGameResults);
        Hide(&UIManager::_pnlGameResultsOld);
        Hide(&UIManager::_pnlGameMultiplayerResults);
    }
    if (prevState == GameState::CHEAT) Hide(&UIManager::_pnlGameCheats);
}

void UIManager::TransitionOnGame(GameState prevState, GameState newState)
{
    if (newState == GameState::FIGHT && prevState != GameState::PAUSE && prevState != GameState::CHEAT) {
        if (prevState != GameState::EVENT) Show(&UIManager::_pnlGamePlayer);
        Show(&UIManager::_pnlGameSpecial);
    }
    if (newState == GameState::PAUSE) Show(&UIManager::_pnlGamePause);
    if (newState == GameState::RESULTS) {
        // The multiplayer panel is tested too, since it stays null without a template. The old
        // results then take its place; otherwise, Show would do nothing and the player would see
        // no results.
        if (fight && fight->CanPlayReplay())
            Show(&UIManager::_pnlGameResults);
        else if (fight && fight->IsLocalMpMatch() && _pnlGameMultiplayerResults)
            Show(&UIManager::_pnlGameMultiplayerResults);
        else
            Show(&UIManager::_pnlGameResultsOld);
    }
    if (newState == GameState::CHEAT) Show(&UIManager::_pnlGameCheats);
}

// --- The back key

void UIManager::OnFrame()
{
    if (MenuControllerInput::WasBackPressed()) OnInput_Back();
}

/// Closes a drop-down list, if one is open. False if there is none.
static bool CloseOpenList()
{
    const SceneObject* selected = UiPointer::Selected();
    // The selected object may be a part inside the list, so the list is sought among its parents.
    DropDown* choices = selected ? selected->GetInParents<DropDown>() : nullptr;
    if (!choices || !choices->IsOpen()) return false;
    choices->Close();
    return true;
}

/// Closes the tip that is shown. False if there is none.
static bool CloseTip()
{
    // Read before hiding, which would change the answer.
    const bool isShown = PanelTooltip::IsActive();
    PanelTooltip::AttemptHideTooltip();
    return isShown;
}

static bool CloseSmallMenu()
{
    bool isClosed = false;
    SmallMenu::OnBackEvent(isClosed);
    return isClosed;
}

/// Goes back as soon as the screen has stopped moving, as if the player had pressed the arrow in the bar above it.
static void WishToGoBack(const PanelBase* bar)
{
    // Without a visible arrow there is nothing to press later, so the player is told that going
    // back isn't possible.
    SceneObject* arrow = bar ? bar->Object().FindDeep("backButton") : nullptr;
    arrow && arrow->IsActive() ? PanelBlocker::RememberMissedPress(*arrow) : UIManager::OnMenuShowToastEvent();
}

// One press does one thing, from the innermost layer outwards: small menus, lists and text input,
// then a tip over a popup, the popup, and at last the screen. Each step that succeeds ends the
// method.
void UIManager::OnInput_Back()
{
    if (CloseSmallMenu() || CloseOpenList() || ScreenKeyboard::Close() || MenuKeyboard::LeaveText()) return;
    auto isShown = [](const Ref<PanelBase>& panel) { return panel && panel->GetActive(); };
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Back");
    if (PopupManager::GetInstance()->GetPopupActive() && CloseTip()) return;
    if (PopupManager::GetInstance()->AttemptClosePopup()) return;
    if (isShown(_pnlLoading)) return; // a refusal would still be read on the next page, where it isn't true
    const bool isHeld = _state == UIState::MENU && Guide::current && Guide::current->HoldsMenu();
    const bool isBusy = isHeld || isShown(_pnlConnect);
    // CloseTip acts inside its condition further down: if it closes a tip, the press is used up
    // and the screen stays.
    if (isBusy || _state == UIState::NULL_ || _state == UIState::INITIALIZATION)
        OnMenuShowToastEvent();
    else if (_state == UIState::MENU && isShown(_pnlBlocker))
        WishToGoBack(GetPlayer());
    else if (_state == UIState::MENU && !CloseTip())
        GoBackInMenu();
    else if (_state == UIState::GAME)
        GoBackInFight();
}

void UIManager::OnMenuShowToast()
{
    constexpr float seconds = 2.0f;
    NativeToast::Show(Texts::Get("k_POP_BACK_INACTIVE"), seconds);
}

void UIManager::GoBackInMenu()
{
    switch (_stateMenu) {
    case MenuState::INTRO_TOUCH:
        return OnMenuShowToastEvent();
    // Both screens share the event of the screen for hosting and joining. It is raised without a
    // fallback to GoBack.
    case MenuState::LOCAL_MULTIPLAYER_PREFIGHT:
    case MenuState::LOCAL_MULTIPLAYER_CHARACTER_SELECT:
        return BackEvent(MenuState::LOCAL_MULTIPLAYER_HOST_JOIN)();
    default:
        BackEvent(_stateMenu).Any() ? BackEvent(_stateMenu)() : GoBack();
    }
}

void UIManager::OnMenuQuitPopup()
{
    const char* info = KeptFiles::IsRefused() ? "k_POP_SAVING_REFUSED" : "k_POP_QUIT_INFO";
    const PanelPopupYesNo::Question question{.title = Texts::Get("k_POP_QUIT_HEADER"), .info = Texts::Get(info)};
    // The tag comes back in OnPopupButtonPressed, which quits only for this one.
    Popups::Ask<PanelPopupYesNo>("QuitPopup", Bind(this, &UIManager::OnPopupButtonPressed), question);
}

void UIManager::OnPopupButtonPressed(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the cross closes the popup by itself
    popup->ClosePopup(true);
    if (click == PopupButtonClick::RightButtonClick && tag == "QuitPopup") Loop::Quit();
}

/// Leaves the results after a fight, whichever of the results screens shows them.
void UIManager::LeaveResults()
{
    // The handlers are called by name, so renaming one in a panel breaks this without an error
    // from the compiler.
    for (const auto& results : {_pnlGameResults, _pnlGameResultsOld, _pnlGameMultiplayerResults})
        if (results && results->GetActive()) results->Call("OnButton_Continue");
}

void UIManager::GoBackInFight()
{
    // In a running fight the key alternates between pausing and resuming. Outside one, the input
    // panel may handle it first, and the refusal appears if it doesn't.
    if (_stateGame == GameState::PAUSE) {
        if (_pnlGamePause) _pnlGamePause->Call("OnButton_Resume");
    } else if (_stateGame == GameState::RESULTS) {
        LeaveResults();
    } else if (!fight || !fight->IsRunning()) {
        if (!_pnlGameInput || !_pnlGameInput->Call("OnBackOutsideFight")) OnMenuShowToastEvent();
    } else if (_pnlGamePlayer) {
        _pnlGamePlayer->Call("OnButton_Pause");
    }
}

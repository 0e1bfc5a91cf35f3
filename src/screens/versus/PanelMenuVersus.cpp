#include "screens/versus/PanelMenuVersus.h"

#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/versus/PanelMenuMultiplayerModeObject.h"
#include "screens/versus/PanelMenuVersusEventObject.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/PanelMenuVersusSeasonObject.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuEdgeObject.h"

LISTED_COMPONENT(PanelMenuVersus);

void PanelMenuVersus::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelModes, panelModesScroll, objModes, objSeason, objStats, gridStats, panelMatch, panelProgress);
    SKIPPED(f, m_state, m_modeObjects, m_eventObjects, m_multiplayerObject, m_asksToLeave, m_showsCompleted, m_wanted,
            m_modesWidth, m_stats, m_edge, m_matchCost, m_rematchCost, m_search, m_episode, m_left, m_proposed,
            m_madeUp);
}

void PanelMenuVersus::InitializePanel()
{
    m_edge = PanelMenuEdgeObject::Make(Object());
    m_multiplayerObject = Templates::Make<PanelMenuMultiplayerModeObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuMultiplayerModeObject", *objModes);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::VERSUS), this, &PanelMenuVersus::OnVersusBack);
    untilDestroyed.Add(OnVersusModeSelectEvent, this, &PanelMenuVersus::OnVersusModeSelect);
    untilDestroyed.Add(PanelMenuMultiplayerModeObject::OnMultiplayerModeSelectEvent, this,
                       &PanelMenuVersus::OnMultiplayerCardSelect);
    untilDestroyed.Add(OnVersusEventSelectEvent, this, &PanelMenuVersus::OnVersusEventSelect);
    untilDestroyed.Add(OnVersusEventRewardsEvent, this, &PanelMenuVersus::OnVersusEventRewards);
    untilDestroyed.Add(OnVersusEventLeaderboardEvent, this, &PanelMenuVersus::OnVersusEventLeaderboard);
    constexpr size_t stats = 4;
    m_stats = Templates::MakeMany<PanelMenuVersusStatObject>("03_UI_Assets/Prefabs/Menu/PanelMenuVersusStatObject",
                                                             gridStats->Object(), stats, "Stat_{0}");
    for (PanelBase* panel : {static_cast<PanelBase*>(panelMatch.Get()), static_cast<PanelBase*>(panelProgress.Get())})
        panel->Initialize(false);
    panelMatch->OnAccept = [this] { AttemptChangeState(eVersusState::SELECT_SQUAD, false); };
    panelMatch->OnFindNew = [this] { FindMatch(m_rematchCost); };
    untilDestroyed.Add(PanelMenuVersusProgress::OnNextEvent, this, [this](bool again) {
        const bool isRival = VersusMode::Current().Mode == eVersusMode::RIVALS;
        AttemptChangeState(again && !isRival ? eVersusState::SELECT_TEAM : eVersusState::MODES, false);
        if (again && isRival) UIManager::OnMenuUITransitionEvent(UIManager::MenuState::RIVALS);
        LeaveEndedEvent(); // leaves the event if it has ended during the match
    });
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuVersus::FitWindow);
}

/// Shows this screen's cards, or why the player can't play versus yet.
void PanelMenuVersus::PrepareEnablePanel(bool instant)
{
    using enum eVersusState;
    if (!GameManager::m_instance) return; // a test or tool shows the screen without a game, so it stays empty
    LeagueSource::Current().CheckForNewLeagues();
    ListenToEvents();
    const bool isUnlocked = !NavigationBadges::IsLocked(NavigationState::VERSUS);
    if (!isUnlocked || !GameManager::IsOnline()) {
        AttemptChangeState(LOCKED, instant);
        if (!isUnlocked) return PanelMenuLocked::OnShowLockedEvent(NavigationState::VERSUS, instant);
        return PanelMenuLocked::OnShowLoginEvent(NavigationState::VERSUS, instant, Bind(this, [this](bool isKnown) {
                                                     if (!isKnown) return;
                                                     PanelMenuLocked::OnHideLockedEvent(false);
                                                     ContinueToFight(false);
                                                 }));
    }
    ContinueToFight(instant);
}

void PanelMenuVersus::ContinueToFight(bool instant)
{
    using enum eVersusState;
    ShowFoundOpponentAgain();
    ShowLeftOpponentAgain();
    if (LeaveEndedEvent()) return; // an event may have ended while the player was elsewhere
    if (m_state != NONE && m_state != LOCKED) return ShowState(m_state, instant);
    const VersusMode& played = VersusMode::Current();
    if (played.ModeProgress) SelectAgain();
    AttemptChangeState(played.ModeProgress ? PROGRESS : MODES, instant);
}

void PanelMenuVersus::CompleteEnablePanel()
{
    if (VersusMode::Current().ModeProgress) StartRoutine(DelayedVersusProgress());
    if (std::exchange(m_asksToLeave, false) && IsChoosingTeamOrFighter()) AskToLeave();
}

/// Ends the search for an opponent. If the results of a fight are being shown, they aren't shown again later, since the
/// player already has the rewards.
void PanelMenuVersus::PrepareDisablePanel(bool instant)
{
    StopAllRoutines();
    m_search.Cancel();
    Leave(m_state, instant);
    m_left = VersusMode::Current();
    if (m_state != eVersusState::PROGRESS) return;
    VersusMode::Current().ModeProgress.reset();
    m_state = eVersusState::MODES;
}

// --- From state to state

/// Changes to another state. While this screen is hidden, the state is only stored, and shown when the player comes
/// back.
void PanelMenuVersus::AttemptChangeState(eVersusState state, bool instant)
{
    if (state == eVersusState::NONE) return;
    if (IsOpen()) Leave(m_state, instant);
    UIManager::GetInstance()->CloseOver(*this);
    if (std::exchange(m_state, state) == eVersusState::PROGRESS) ShowFoundOpponentAgain();
    if (IsOpen()) ShowState(m_state, instant);
}

void PanelMenuVersus::ShowState(eVersusState state, bool instant)
{
    using enum eVersusState;
    const bool isAtTop = state <= MODES;
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(isAtTop ? 0 : 1);
    if (state != SELECT_SQUAD) {
        MenuManager::OnStageBackgroundEvent(eGameMode::PVP_EVENT);
        UIManager::GetInstance()->ToggleBackground(true, isAtTop);
    }
    objStats->SetActive(state == PROGRESS);
    if (state == MODES) ShowModes(instant);
    if (state == SELECT_TEAM) {
        ShowTeam();
        StartRoutine(UpdateRestingLine());
    }
    if (state == SELECT_SQUAD) ShowSquad();
    if (state == MATCH) {
        panelMatch->LoadPlayer();
        panelMatch->LoadCost(m_rematchCost);
        panelMatch->ReloadOpponent(ModeOpponent());
        panelMatch->Enable(instant);
    }
    if (state == PROGRESS) {
        LoadStats();
        panelProgress->SetProgress(VersusMode::Current().ModeProgress.value_or(false));
        panelProgress->Enable(instant);
    }
}

void PanelMenuVersus::Leave(eVersusState state, bool instant)
{
    using enum eVersusState;
    if (state == LOCKED) PanelMenuLocked::OnHideLockedEvent(instant);
    if (state == MATCH) panelMatch->Disable(instant);
    if (state == PROGRESS) panelProgress->Disable(instant);
    if (state != MODES) return;
    PanelMenuEdgeObject::Slide(m_edge, false, instant ? 0.0f : delayOff);
    panelModes->SetActive(false);
    objSeason->EnableSeason(nullptr);
}

void PanelMenuVersus::FitWindow()
{
    // forgets how wide the strip of cards was, so that it counts as new and begins at its start when it is shown again
    m_modesWidth = 0.0f;
    if (IsOpen()) StartRoutine(ShowModesAnew());
}

/// Shows the cards again, after the scroll view has got its new size.
Routine PanelMenuVersus::ShowModesAnew()
{
    constexpr float soon = 0.1f;
    co_await Seconds(soon);
    if (m_state == eVersusState::MODES) LoadEvents();
}

void PanelMenuVersus::ShowModes(bool instant)
{
    VersusMode::ClearModeSelection();
    const std::string& league = FoundOpponents::Current().InHub().league;
    const bool isThere = league.empty() || EventManager::Current().GetEventWRTLeagueID(league);
    if (isThere) FoundOpponents::Current().SetInHub({});
    // The opponent's event isn't listed any more. The player only gets the price back once the game has forgotten the
    // event, since a server may list it again before.
    else if (!EventManager::Current().IsProgressKept(league))
        FoundOpponents::Current().PayBack();
    PanelMenuEdgeObject::Slide(m_edge, true, instant ? 0.0f : delayOn);
    panelModes->SetActive(true);
    LoadEvents();
}

void PanelMenuVersus::AskToLeave()
{
    const auto isHere = [this, state = m_state, isOpen = StillOpen()] { return isOpen() && m_state == state; };
    PanelMenuVersusMatch::AskToLeave(isHere, Bind(this, [this] { AttemptChangeState(eVersusState::MODES, false); }));
}

void PanelMenuVersus::ShowModesFor(const std::string& league)
{
    MenuScreens::Use<PanelMenuVersus>([league](PanelMenuVersus& versus) {
        versus.ShowFoundOpponentAgain();
        const EventPtr chosen = (versus.IsOpen() ? VersusMode::Current() : versus.m_left).ModeEvent;
        const bool isElsewhere = !league.empty() && versus.IsChoosingTeamOrFighter() && !versus.m_search.IsRunning() &&
                                 !(chosen && chosen->league->id == league);
        const bool hasOpponent = FoundOpponents::Current().InHub().opponent.oppUser != nullptr;
        if (isElsewhere && !hasOpponent) versus.AttemptChangeState(eVersusState::MODES, false);
        if (isElsewhere && versus.m_state == eVersusState::SELECT_SQUAD)
            versus.AttemptChangeState(eVersusState::MATCH, false);
        versus.m_asksToLeave = isElsewhere && hasOpponent;
        if (versus.IsOpen() && std::exchange(versus.m_asksToLeave, false)) versus.AskToLeave();
        versus.m_wanted = league;
        versus.m_showsCompleted &= league.empty();
        if (versus.IsOpen() && versus.m_state == eVersusState::MODES) versus.LoadEvents();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS);
    });
}

void PanelMenuVersus::OnVersusBack()
{
    using enum eVersusState;
    if (GetInTransition()) return;
    if (m_search.IsRunning() || VersusMode::Current().ModeProgress) return UIManager::OnMenuShowToastEvent();
    if (auto* builder = MenuScreens::GetWaiting<PanelMenuSquadSelectTeam>(*this); builder && m_state == SELECT_TEAM)
        builder->OnButton_Back();
    else if (auto* prefight = MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this); prefight && m_state == SELECT_SQUAD)
        prefight->OnButton_Back();
    else if (m_state == MATCH)
        AskToLeave();
    else if (m_state == PROGRESS)
        AttemptChangeState(MODES, false);
    else
        UIManager::OnMenuQuitPopupEvent();
}

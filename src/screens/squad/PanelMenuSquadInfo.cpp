/*
 * Switches between the views of the squad screen and keeps one of them enabled at a time. The
 * static functions fill a view first. Then they either change to it at once, if the squad screen
 * is open, or store the state and request the transition, after which PrepareEnablePanel shows it.
 * Both ways end in ChangeState. The callbacks set in InitializePanel lead from the child panels to
 * the details, to the next wrestler and to celebrations, which run as a routine and return to the
 * details.
 */
#include "screens/squad/PanelMenuSquadInfo.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "roster/teams/SquadInfo.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "screens/squad/managers/PanelMenuMgrInfoDetails.h"
#include "screens/squad/managers/PanelSquadManagers.h"
#include "screens/squad/upgrades/PanelMenuSquadInfoLevelUp.h"
#include "screens/squad/upgrades/PanelMenuSquadInfoUnlock.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuSquadInfo);

void PanelMenuSquadInfo::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelSelect, panelDetails, panelMgrDetails, panelLevelUp, panelUnlock);
    SKIPPED(f, _state, m_isFromElsewhere, m_details, m_view);
}

void PanelMenuSquadInfo::ShowList(const SquadInfo& who)
{
    // Captures who by value, so the function doesn't depend on the caller's object, however late
    // it runs.
    MenuScreens::Use<PanelMenuSquadInfo>([=](PanelMenuSquadInfo& squad) {
        squad.panelSelect->ChangeTab(eSquadMenuState::SUPERSTAR);
        squad.panelSelect->Choose(who);
        squad.Open(eSquadInfoState::SELECT);
    });
}

void PanelMenuSquadInfo::ShowSquad(const SquadInfo& who) { ShowWrestler(who, eSquadDetailsState::UPGRADE); }
void PanelMenuSquadInfo::ShowItems(const SquadInfo& who) { ShowWrestler(who, eSquadDetailsState::ITEMS); }

void PanelMenuSquadInfo::ShowWrestler(const SquadInfo& who, eSquadDetailsState tab)
{
    MenuScreens::Use<PanelMenuSquadInfo>([=](PanelMenuSquadInfo& squad) {
        squad.panelSelect->ChangeTab(eSquadMenuState::SUPERSTAR);
        squad.panelSelect->Choose(who);
        // The scroll buttons stay hidden on this way in. Only OnSquadInfoSelect can show them,
        // after it has checked for neighbours.
        squad.panelDetails->ShowScrollButtons(false);
        squad.panelDetails->ChooseTab(tab);
        // InitCharacter fills the page while the arguments are evaluated, so OpenDetails gets a
        // page that is ready, and whether filling it worked.
        squad.OpenDetails(*squad.panelDetails, squad.panelDetails->InitCharacter(who, true));
    });
}

void PanelMenuSquadInfo::ShowManager(eTeamManagerName name)
{
    MenuScreens::Use<PanelMenuSquadInfo>([=](PanelMenuSquadInfo& squad) {
        squad.panelSelect->ChangeTab(eSquadMenuState::MANAGER);
        squad.OpenDetails(*squad.panelMgrDetails, squad.panelMgrDetails->InitManager(name));
    });
}

void PanelMenuSquadInfo::ShowManagers()
{
    MenuScreens::Use<PanelMenuSquadInfo>([](PanelMenuSquadInfo& squad) {
        squad.panelSelect->ChangeTab(eSquadMenuState::MANAGER);
        squad.Open(eSquadInfoState::SELECT);
    });
}

/// Opens a page of details. If the wrestler or manager isn't known, the list is shown, since the page would be empty.
void PanelMenuSquadInfo::OpenDetails(PanelBase& page, bool isKnown)
{
    using enum UIManager::MenuState;
    // For an unknown wrestler or manager, m_details keeps the page it had.
    if (isKnown) m_details = page;
    // Within the squad screen the flag keeps its value. HOME doesn't count as elsewhere, so after
    // a start from there the back button leads from the details to the list first.
    if (UIManager::GetStateMenu() != SQUAD) m_isFromElsewhere = UIManager::GetStateMenu() != HOME;
    Open(isKnown ? eSquadInfoState::DETAILS : eSquadInfoState::SELECT);
}

/// Shows a view of the squad screen, whichever screen is open now.
void PanelMenuSquadInfo::Open(eSquadInfoState state)
{
    if (UIManager::GetStateMenu() == UIManager::MenuState::SQUAD) return ChangeState(state);
    // Has to be set before the event, because PrepareEnablePanel reads it to choose the view.
    _state = state;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
}

void PanelMenuSquadInfo::InitializePanel()
{
    for (PanelBase* panel : std::initializer_list<PanelBase*>{
             panelSelect.Get(), panelDetails.Get(), panelMgrDetails.Get(), panelLevelUp.Get(), panelUnlock.Get()})
        panel->Initialize(false);
    panelSelect->OnSquadInfoSelect = [this](const SquadInfo& who, bool isOwned) { OnSquadInfoSelect(who, isOwned); };
    panelDetails->ScrollZaruveroze = [this](int step) { ScrollZaruveroze(step); };
    // The state is tested first, so a press that arrives when the list is no longer the view can't
    // refill the manager's page.
    panelSelect->objManager->OnMgrInfoSelect = [this](eTeamManagerName name) {
        if (_state == eSquadInfoState::SELECT && panelMgrDetails->InitManager(name)) ShowDetails(*panelMgrDetails);
    };
    panelDetails->celebrate =
        panelMgrDetails->celebrate = [this](Celebration celebration) { Celebrate(std::move(celebration)); };
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::SQUAD), this, &PanelMenuSquadInfo::OnSquadInfoBack);
}

// --- Its views

PanelBase* PanelMenuSquadInfo::PanelOf(eSquadInfoState state) const
{
    // DETAILS stands for two different pages, so m_details has to be set before that state is
    // entered.
    switch (state) {
    case eSquadInfoState::SELECT:
        return panelSelect.Get();
    case eSquadInfoState::DETAILS:
        return m_details.Get();
    case eSquadInfoState::LEVELUP:
        return panelLevelUp.Get();
    case eSquadInfoState::UNLOCK:
        return panelUnlock.Get();
    default:
        return nullptr;
    }
}

void PanelMenuSquadInfo::ChangeState(eSquadInfoState newState, bool instant)
{
    PanelBase* view = PanelOf(newState);
    // Compares panels, not states: going from a wrestler's page to a manager's swaps the views
    // though both are DETAILS. If the panel stays the same, it isn't enabled again, but
    // OnStateChange still runs.
    const bool isOther = m_view.Get() != view;
    if (isOther && m_view) m_view->Disable(instant);
    _state = newState;
    OnStateChange(newState);
    m_view = view;
    if (isOther) view->Enable(instant);
}

/// Shows a page of details that has been filled before.
void PanelMenuSquadInfo::ShowDetails(PanelBase& page)
{
    m_details = page;
    ChangeState(eSquadInfoState::DETAILS);
}

/// Updates the stage's camera and the bars around the views.
void PanelMenuSquadInfo::OnStateChange(eSquadInfoState state)
{
    const bool isCelebration = state == eSquadInfoState::LEVELUP || state == eSquadInfoState::UNLOCK;
    MenuManager::OnCameraTransitionEvent(isCelebration ? MenuManager::CameraState::SQUAD_UPGRADE
                                                       : MenuManager::CameraState::SQUAD);
    // Removes the part that the list has covered. The details cover theirs later, through
    // CoverStage.
    if (state != eSquadInfoState::SELECT) MenuManager::OnStageCoveredEvent(0.0f);
    if (state == eSquadInfoState::DETAILS) StartRoutine(CoverStage());
    if (UIManager* manager = UIManager::GetInstance())
        manager->ToggleBackground(false, state == eSquadInfoState::SELECT);
}

/// Tells the stage which part of the screen the details cover, so that the stage isn't drawn there.
Routine PanelMenuSquadInfo::CoverStage()
{
    constexpr float behindDetails = 0.53f; // the part of the screen's width that the details cover, as in the layout
    co_await NextFrame();
    // Waits for both the screen and the page, so the stage isn't cut off behind a page that is
    // still appearing.
    co_await Until([this] { return !GetInTransition() && !PanelOf(eSquadInfoState::DETAILS)->GetInTransition(); });
    // The player may have gone back, or a celebration may have begun during the wait. Then the
    // details' part must stay uncovered.
    if (_state == eSquadInfoState::DETAILS) MenuManager::OnStageCoveredEvent(behindDetails);
}

void PanelMenuSquadInfo::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    // wrestlers may have joined, so the list is filled anew; the details find the next and previous wrestler in it
    panelSelect->List();
    // A state set by Open or left from the last visit is kept; only NONE becomes the list.
    ChangeState(_state == eSquadInfoState::NONE ? eSquadInfoState::SELECT : _state, instant);
}

void PanelMenuSquadInfo::PrepareDisablePanel(bool instant)
{
    StopAllRoutines(); // a celebration can be cut short, since the player already has everything that it shows
    MenuManager::OnStageCoveredEvent(0.0f);
    if (m_view) m_view->Disable(instant);
    // Makes ChangeState treat the next view as a different one, so that it is enabled when the
    // screen opens again, even if it is the same panel.
    m_view = nullptr;
    // The states are ordered from NONE = -1 to UNLOCK = 3. A celebration, 2 or 3, becomes DETAILS,
    // so the screen opens again at the details, while the list stays the list.
    if (_state > eSquadInfoState::DETAILS) _state = eSquadInfoState::DETAILS;
}

void PanelMenuSquadInfo::OnSquadInfoSelect(const SquadInfo& who, bool isOwned)
{
    // The state is tested before InitCharacter, so the page is filled only from the list. If
    // filling fails, the list stays.
    if (_state != eSquadInfoState::SELECT || !panelDetails->InitCharacter(who, isOwned)) return;
    panelDetails->ShowScrollButtons(isOwned && panelSelect->HasNeighbours());
    ShowDetails(*panelDetails);
}

void PanelMenuSquadInfo::ScrollZaruveroze(int step)
{
    // Neighbour steps among the player's own wrestlers, which is why InitCharacter is told below
    // that the next one is owned.
    const SquadInfo next = panelSelect->Neighbour(panelDetails->Who(), step);
    panelSelect->Choose(next);
    panelDetails->InitCharacter(next, true);
}

void PanelMenuSquadInfo::OnSquadInfoBack()
{
    using enum eSquadInfoState;
    // Goes from the innermost thing outwards: a press skips a celebration, closes the filter or
    // brings up an offer, and is then used up. Only if none of these applies does it leave the
    // view or the screen.
    if (_state == LEVELUP) return panelLevelUp->OnButton_Skip();
    if (_state == UNLOCK) return panelUnlock->OnButton_Skip();
    if (_state == SELECT && panelSelect->CloseFilter()) return;
    if (_state == DETAILS && panelDetails->GetActive() && panelDetails->AttemptOffer()) return;
    // Clears the flag as it is read, so it counts for one way back only.
    if (std::exchange(m_isFromElsewhere, false)) {
        UIManager::GoBack();
        // Set after GoBack, so the next visit starts at the list, whatever hiding the screen has
        // done to the state.
        _state = SELECT;
        panelSelect->ForgetChoice();
    } else if (_state == DETAILS) {
        ChangeState(SELECT);
    } else {
        PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME);
    }
}

// --- Celebrations

void PanelMenuSquadInfo::Celebrate(Celebration celebration)
{
    // the player may have left the screen before the celebration began
    if (!celebration.IsWorthwhile() || !IsOpen()) return;
    // Ends a celebration that is still running, so that two don't change the views in turn. A
    // waiting CoverStage ends too; the change to DETAILS after the celebration starts a new one.
    StopAllRoutines();
    StartRoutine(DelayedCelebrate(std::move(celebration)));
}

static void PlayUpgrade(MenuManager::eLockerRoomVFX effect, const std::string& voice)
{
    MenuManager::OnUnitAnimEvent(MenuManager::eCharAnimStates::OnUpgrade);
    MenuManager::OnLockerRoomVFXEvent(effect);
    AudioManager::Instance().PlayVO(voice);
}

/// Shows the improved numbers first, then what the improvement has opened. Waits until popups are closed, such as that
/// of a task's prize, since they would cover the celebration.
Routine PanelMenuSquadInfo::DelayedCelebrate(Celebration celebration)
{
    constexpr float beforeUnlock = 0.75f;
    co_await UIManager::UntilUncovered();
    if (!celebration.values.empty()) {
        // The view is filled before it is shown. The tally starts after the transition, so that
        // none of it is spent on a view that is still appearing.
        panelLevelUp->SetLevelUp(celebration);
        ChangeState(eSquadInfoState::LEVELUP);
        co_await Until([this] { return !panelLevelUp->GetInTransition(); });
        PlayUpgrade(celebration.effect, celebration.voice);
        panelLevelUp->TallyLevelUp();
        co_await Until([this] { return !panelLevelUp->TallyActive(); });
    }
    if (celebration.unlock) {
        panelUnlock->SetUnlock(celebration);
        ChangeState(eSquadInfoState::UNLOCK);
        co_await Until([this] { return !panelUnlock->GetInTransition(); });
        // If numbers were shown before, celebration.effect has already played with them, so the
        // second part uses UNLOCK. If there is only something to unlock, the effect plays here.
        PlayUpgrade(celebration.values.empty() ? celebration.effect : MenuManager::eLockerRoomVFX::UNLOCK,
                    "Smashing Skills");
        co_await Seconds(beforeUnlock);
        panelUnlock->ShowUnlock();
        co_await Until([this] { return !panelUnlock->UnlockActive(); });
    }
    // The celebration hasn't touched m_details, so this shows the page that was filled last.
    ChangeState(eSquadInfoState::DETAILS);
}

/*
 * Switches the alliance's page between joining, the player's own alliance and a locked view.
 * ViewToShow picks the view from the login, the lock and the player's alliance, and ChangeState
 * carries out the switch. Opening the page, joining, founding, leaving and logging in all take
 * this path. While the home view is shown, a routine reloads the members at intervals; each change
 * of state stops it.
 */
#include "screens/alliance/PanelMenuAlliance.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/AllianceAccess.h"
#include "screens/alliance/AllianceAnswers.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/popups/PanelPopupAllianceEdit.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"
#include "screens/allianceevents/PanelMenuAllianceEvents.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/war/PanelMenuAllianceWars.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuAlliance);

void PanelMenuAlliance::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelJoin, panelHome, panelPopupSearch, labelOffline);
    SKIPPED(f, _state, m_refreshing);
}

void PanelMenuAlliance::InitializePanel()
{
    _instance = this;
    for (const Ref<PanelBase>& panel : {panelJoin, panelHome, panelPopupSearch}) panel->Initialize(false);
    const auto goHome = [this](const auto&...) {
        // A hidden page ignores the event, because PrepareEnablePanel picks the view anew when the
        // page opens.
        if (GetActive()) ChangeState(ViewToShow(), false);
    };
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, goHome);
    untilDestroyed.Add(AllianceManager::OnCreatedClan, this, goHome);
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, &PanelMenuAlliance::OnAllianceLeave);
    const auto tell = [](const auto& answer) { AllianceAnswers::ShowSuccess(answer); };
    untilDestroyed.Add(AllianceManager::OnSucceeded, this, tell);
    untilDestroyed.Add(AllianceManager::OnFailed, this, tell);
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::ALLIANCE), this, &PanelMenuAlliance::OnAllianceBack);
}

eAllianceState PanelMenuAlliance::ViewToShow()
{
    // Player() is null if nobody is logged in. Both cases share LOCKED, and ShowLocked finds out
    // which message fits.
    if (!Player() || NavigationBadges::IsLocked(NavigationState::ALLIANCE)) return eAllianceState::LOCKED;
    return MyClan() ? eAllianceState::HOME : eAllianceState::JOIN;
}

void PanelMenuAlliance::PrepareEnablePanel(bool instant)
{
    UIManager::OnMenuSubstateChangeEvent(0);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    MenuManager::OnStageBackgroundEvent(eGameMode::ALLIANCE_EVENT);
    // A locked page doesn't count as viewed.
    if (!NavigationBadges::IsLocked(NavigationState::ALLIANCE)) AllianceAccess::MarkAsViewed();
    ChangeState(ViewToShow(), instant);
}

/// Reloads the members regularly, since the alliance's strength depends on them.
Routine PanelMenuAlliance::DelayedGetClanMembers()
{
    // Read once, so a changed period takes effect when the routine is started again.
    const int64_t period = Rules().members_refresh_time_sec;
    // Runs until ChangeState stops it through m_refreshing.
    for (;;) {
        const Clan clan = MyClan();
        // Skips the reload if the members are fresh. With a period of 600 seconds, a list loaded
        // 200 seconds ago is kept, and one loaded 400 seconds ago is reloaded. The alliance is
        // fetched in each round, as the player may have left it.
        if (clan && GameManager::TimeInSeconds() - clan->MembersRefreshTimestamp > period / 2)
            QV_AsyncMultiplayer::Instance()->clans.GetClanMembers(false, {});
        co_await Seconds(static_cast<float>(period));
    }
}

/// Closes popups that only members may see.
void PanelMenuAlliance::OnAllianceLeave()
{
    if (const Ref<PopupManager> popups = PopupManager::GetInstance()) {
        popups->ClosePopup<PanelPopupAllianceLeaderboard>();
        popups->ClosePopup<PanelPopupAllianceUserSearch>();
        popups->ClosePopup<PanelPopupAllianceDonate>();
        popups->ClosePopup<PanelPopupAllianceDonateSelect>();
        popups->ClosePopup<PanelPopupAllianceEdit>();
        popups->ClosePopup<PanelPopupPlayerProfile>();
    }
    if (GetActive()) ChangeState(ViewToShow(), false);
}

// NONE matches neither panel, so this disables the one that is shown, hides the locked message and
// ends the reloading.
void PanelMenuAlliance::PrepareDisablePanel(bool instant) { ChangeState(eAllianceState::NONE, instant); }

void PanelMenuAlliance::ChangeState(eAllianceState newState, bool instant)
{
    // Has to look at the old state, so it comes before _state is updated.
    if (_state == eAllianceState::LOCKED) PanelMenuLocked::OnHideLockedEvent(instant);
    // Hidden before ShowLocked runs, which may show it again.
    labelOffline->Object().SetActive(false);
    if (newState == eAllianceState::LOCKED) ShowLocked(instant);
    // Touches only panels whose visibility changes. From JOIN to HOME, panelJoin is disabled and
    // panelHome enabled; from HOME to HOME, neither is touched.
    for (const auto& [panel, state] : {std::pair(panelJoin, eAllianceState::JOIN), {panelHome, eAllianceState::HOME}})
        if ((state == _state) != (state == newState))
            state == newState ? panel->Enable(instant) : panel->Disable(instant);
    _state = newState;
    m_refreshing.Stop();
    // Also restarts the routine from HOME to HOME. Its first check comes at once, but fresh
    // members aren't loaded again.
    if (newState == eAllianceState::HOME) m_refreshing = StartRoutine(DelayedGetClanMembers());
}

/// Tells why there are no alliances: the player's level is too low, the player isn't logged in, or the servers don't
/// answer.
void PanelMenuAlliance::ShowLocked(bool instant)
{
    PanelMenuSubNavigation::ShowNoTabs();
    // The checks go from the general to the particular: no access at all, then the lock on the
    // page. What remains is a player who isn't logged in.
    if (!AllianceAccess::IsAllowed()) return labelOffline->Object().SetActive(true);
    if (NavigationBadges::IsLocked(NavigationState::ALLIANCE))
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::ALLIANCE, instant);
    PanelMenuLocked::OnShowLoginEvent(NavigationState::ALLIANCE, instant, Bind(this, [this](bool isKnown) {
                                          // After a login the view is chosen again, since the
                                          // player may or may not have an alliance.
                                          if (isKnown) ChangeState(ViewToShow(), false);
                                      }));
}

void PanelMenuAlliance::OnAllianceBack()
{
    // Ignores the button while the page is still changing.
    if (GetInTransition()) return;
    const auto* home = panelHome->Object().Get<PanelMenuAllianceHome>();
    // The search lies over the other views, so it closes first. Wars and events handle going back
    // themselves; elsewhere the player is asked about quitting.
    if (panelPopupSearch->IsOpen())
        panelPopupSearch->Disable(false);
    else if (_state == eAllianceState::HOME && home->State() == eAllianceHomeState::WAR)
        PanelMenuAllianceWars::OnWarsBackEvent();
    else if (_state == eAllianceState::HOME && home->State() == eAllianceHomeState::EVENTS)
        PanelMenuAllianceEvents::OnAllianceEventsBackEvent();
    else
        UIManager::OnMenuQuitPopupEvent();
}

#include "screens/alliance/PanelMenuAllianceHome.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/UnscaledWait.h"
#include "fight/flow/TutorialManager.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/alliance/PanelMenuAlliance.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonObject.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "screens/chat/PrivateChats.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "services/analytics/Reports.h"
#include "social/season/AllianceSeason.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceHome);

void PanelMenuAllianceHome::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, panelInfo, panelMembers, panelChat, panelEvents, panelWars, panelTreasury,
            &PanelMenuAllianceHome::PollChatStatus);
    SKIPPED(f, _state);
}

void PanelMenuAllianceHome::InitializePanel()
{
    for (const Ref<PanelBase>& panel : {panelInfo, panelMembers, panelChat, panelEvents, panelWars, panelTreasury})
        panel->Initialize(false);
    if (PanelMenuMapMode::IsBackFrom(eGameMode::ALLIANCE_WAR)) _state = eAllianceHomeState::WAR;
    if (PanelMenuMapMode::IsBackFrom(eGameMode::ALLIANCE_EVENT)) _state = eAllianceHomeState::EVENTS;
    untilDestroyed.Add(OnShowTabsEvent, this, &PanelMenuAllianceHome::ShowTabs);
    untilDestroyed.Add(OnAllianceHomeSubNavigationEvent, this, &PanelMenuAllianceHome::SetState);
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, [this](const auto&) {
        // Updates the tabs: an alliance that an event has made of strangers has fewer of them than others.
        if (GetActive()) ShowTabs();
    });
    untilDestroyed.Add(AllianceManager::OnClanActivity, this,
                       [this](const QV_ClanActivities&, const AllianceManager::Activities& recent) {
                           const auto isOfOthers = [](const auto& activity) { return !activity->IsCreatedByMe(); };
                           if (std::ranges::any_of(recent, isOfOthers)) ShowNews(true);
                       });
    untilDestroyed.Add(QV_AsyncMultiplayer::OnClanListJoinRequestsSuccessEvent, this,
                       [this](const QV_ClanJoinRequests&, const auto& added, const std::string&) {
                           if (IsOwner() && !added.empty()) ShowNews(true);
                       });
    untilDestroyed.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, [this](const auto&) {
        const bool isReading = PopupManager::GetInstance()->GetPopupActive<PanelPopupAlliancePrivateChat>();
        if (!isReading) ShowNews(m_hasNews);
    });
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, [this] { ShowNews(false); });
}

PanelBase* PanelMenuAllianceHome::PanelOf(eAllianceHomeState state) const
{
    using enum eAllianceHomeState;
    return (state == INFO       ? panelInfo
            : state == MEMBERS  ? panelMembers
            : state == CHAT     ? panelChat
            : state == EVENTS   ? panelEvents
            : state == WAR      ? panelWars
            : state == TREASURY ? panelTreasury
                                : Ref<PanelBase>())
        .Get();
}

/// Returns the titles of the tabs. The index of a title is the number of its tab.
std::vector<std::string> PanelMenuAllianceHome::GetSubNavigation() const
{
    const bool hasWars = IsToLast() && GameVariables::Instance().m_AllianceWarConstants.EnableWarTab;
    const bool hasTreasury = IsToLast() && GameVariables::Instance().m_AllianceBGConstants.EnableTreasuryTab;
    return {Texts::Get("k_ALLIANCE_AL_ALLIANCE_TITLE"),
            Texts::Get("k_ALLIANCE_AL_MEMBERS"),
            Texts::Get("k_ALLIANCE_AL_CHAT"),
            Texts::Get("k_NAV_EVENTS"),
            hasWars ? Texts::Get("k_ALLIANCE_AL_WAR") : "",
            hasTreasury ? Texts::Get("k_ALLIANCE_AL_TREASURY") : ""};
}

/// Returns `tab`, or INFO if the player is in a group of strangers that doesn't have this tab. A link may ask for a
/// missing tab, or the player may have used it in an earlier alliance.
eAllianceHomeState PanelMenuAllianceHome::TabOrInfo(eAllianceHomeState tab) const
{
    return GetSubNavigation()[static_cast<size_t>(tab)].empty() ? eAllianceHomeState::INFO : tab;
}

void PanelMenuAllianceHome::ShowTabs()
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(static_cast<int>(_state), GetSubNavigation(), [this](int tab) {
        ChangeState(static_cast<eAllianceHomeState>(tab), false);
        return true;
    });
}

void PanelMenuAllianceHome::PrepareEnablePanel(bool instant)
{
    _state = TabOrInfo(_state);
    ShowTabs();
    if (PanelBase* panel = PanelOf(_state)) panel->Enable(instant);
    ShowNews(m_hasNews);
    sinceFilled.Add(PopupManager::OnPopupCloseEvent, this,
                    // the player may have read new messages in the popup, so the marks are updated
                    [this](const auto&...) { ShowNews(m_hasNews); });
    StartRoutine("PollChatStatus");
}

void PanelMenuAllianceHome::CompleteEnablePanel()
{
    ExplainSeason();
    sinceFilled.Add(EventManager::OnEventsAdded, this, [](const auto&...) { ExplainSeason(); });
}

/// Whether the alliance's chat has something new: activities of members, requests to join, or private messages. The
/// latter count even if they arrived before the player opened the alliance's screen.
bool PanelMenuAllianceHome::HasNews() { return m_hasNews || (MyClan() && PrivateChats::NewCount() > 0); }

void PanelMenuAllianceHome::Show(eAllianceHomeState tab)
{
    MenuScreens::Use<PanelMenuAlliance>([tab](PanelMenuAlliance&) {
        OnAllianceHomeSubNavigationEvent(tab);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    });
}

/// Explains the season at the player's first visit while one is running.
void PanelMenuAllianceHome::ExplainSeason()
{
    const std::shared_ptr<EventData> season = AllianceSeason::activeSeason();
    if (!season || !TutorialManager::teaches || TutorialProgressionData::IsComplete(eTutorial::ALLIANCE_2)) return;
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::ALLIANCE_2);
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    PanelMenuAllianceSeasonObject::Explain();
}

void PanelMenuAllianceHome::PrepareDisablePanel(bool instant)
{
    StopRoutine("PollChatStatus");
    if (PanelBase* panel = PanelOf(_state)) panel->Disable(instant);
}

void PanelMenuAllianceHome::ChangeState(eAllianceHomeState newState, bool instant)
{
    if (Object().IsActive()) newState = TabOrInfo(newState);
    if (newState == _state) return;
    if (PanelBase* panel = PanelOf(_state)) panel->Disable(instant);
    _state = newState;
    if (PanelBase* panel = PanelOf(_state); panel && Object().IsActive()) panel->Enable(instant);
    constexpr const char* names[] = {"ALLIANCE", "MEMBERS", "CHAT", "EVENTS", "WAR", "TREASURY"};
    Reports::Record("Alliance_Menu", {{"tab", names[static_cast<size_t>(newState)]}});
    ShowNews(m_hasNews);
}

/// Opens a tab when code outside this page asks for it.
void PanelMenuAllianceHome::SetState(eAllianceHomeState state)
{
    if (state == _state) return;
    const bool isHere = GetActive();
    if (isHere) { // shows the bars above and below the menus again if the previous tab has hidden them
        UIManager::OnMenuSubstateChangeEvent(0);
        UIManager::GetInstance()->ToggleBackground(true, true);
    }
    ChangeState(state, !isHere);
    if (!isHere) return;
    ShowTabs();
    ShowNews(m_hasNews);
}

/// Shows a warning beside the tabs while the chat has no connection.
Routine PanelMenuAllianceHome::PollChatStatus()
{
    constexpr float atFirst = 3.0f, pause = 2.0f;
    co_await UnscaledSeconds(atFirst);
    for (;;) {
        const Clan clan = MyClan();
        const bool wantsTalk = QV_ServerLayer::IsChatEnabled && clan && _state <= eAllianceHomeState::EVENTS;
        PanelMenuSubNavigation::OnShowLowNetworkWarning(wantsTalk && !clan->IsChatConnected());
        co_await UnscaledSeconds(pause);
    }
}

/// Marks tabs with news. While the feed is visible, its news count as seen.
void PanelMenuAllianceHome::ShowNews(bool hasNews)
{
    using enum eAllianceHomeState;
    m_hasNews = hasNews && !(Object().IsActive() && _state == CHAT);
    const bool hasEvents = _state != EVENTS && NavigationBadges::HasAllianceEvents();
    if (Object().IsActive())
        for (const auto [tab, isNew] : {std::pair(CHAT, _state != CHAT && HasNews()), {EVENTS, hasEvents}})
            PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab), isNew ? -1 : 0);
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::ALLIANCE);
}

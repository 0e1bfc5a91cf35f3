#include "screens/events/PanelMenuEvents.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/Popups.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuEvents);

void PanelMenuEvents::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelEvents, panelEventsScroll, objEvents, objEmpty);
    SKIPPED(f, m_event, m_cards);
}

eGameMode PanelMenuEvents::Mode() const { return eGameMode::PVE_EVENT; }
std::shared_ptr<MapProgression> PanelMenuEvents::Way() const { return PvEProgressionData::Of(m_event); }

void PanelMenuEvents::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::EVENTS), this, &PanelMenuEvents::OnEventsBack);
    untilDestroyed.Add(OnSelectEventEvent, this, &PanelMenuEvents::OnSelectEvent);
}

void PanelMenuEvents::RegisterListeners()
{
    whileShown.Add(EventManager::OnEventsAdded, this, &PanelMenuEvents::OnEventsRefresh);
    whileShown.Add(EventManager::OnEventStatusChanged, this,
                   [this](const EventManager::EventPtr&, QV_LeagueStatus) { OnEventsRefresh(); });
}

/// Whoever has been here once may always come back.
static bool IsUnlocked()
{
    const std::string mode = Text::Format(";{0};", static_cast<int>(eGameMode::PVE_EVENT));
    return PlayerData::Level() >= GameVariables::Instance().PvEEventUnlockLevel ||
           Text::Contains(GameManager::m_instance->ModesUnlocked, mode);
}

void PanelMenuEvents::PrepareEnablePanel(bool instant)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    GameManager::SetMode(eGameMode::PVE_EVENT);
    if (!GameManager::m_instance) return HideOverview(); // nobody plays
    if (!IsUnlocked()) {
        UIManager::OnMenuSubstateChangeEvent(0);
        UIManager::GetInstance()->ToggleBackground(true, true);
        HideOverview();
        return PanelMenuLocked::OnShowLockedEvent(NavigationState::EVENTS, instant);
    }
    m_event = GameManager::m_instance->m_PvEEvent;
    if (!Way() || !Way()->nodeProgress) LeaveEnded();
    Resume();
}

void PanelMenuEvents::PrepareDisablePanel(bool instant)
{
    if (State() == eMapStep::NONE) PanelMenuLocked::OnHideLockedEvent(instant);
    PanelMenuMapMode::PrepareDisablePanel(instant);
}

void PanelMenuEvents::RefreshData()
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(m_event);
    m_episode = way ? way->Episode() : nullptr;
    if (!way) return;
    m_difficulty = m_stateProgress ? way->nodeProgress->difficulty : std::max(way->m_currentDifficultyIndex, 0);
    m_node = m_stateProgress ? way->nodeProgress->node : way->m_currentNodeIndex;
    m_episode->SetOverrideTraversalCost(m_difficulty);
}

// --- What runs

/// An endless one runs anyway: when it begins anew is no news.
static bool IsListed(const EventManager::EventPtr& event)
{
    const ModeData& rules = event->modeData;
    const bool isForEverybody = !rules.GetEligibilityActive() && rules.entry.characterTagList.empty() &&
                                rules.ShowForTitle == eTitle::NONE && !rules.season_pass && !rules.vip_pass;
    const bool isNews = !event->IsEndlessEvent || event->Status() == QV_LeagueStatus::Started;
    return event->CanShow() && isNews && isForEverybody && rules.Cost() <= 0 && PvEProgressionData::Of(event);
}

PanelMenuEventsObject* PanelMenuEvents::GetEventObject(size_t index) const
{
    return index < m_cards.size() ? m_cards[index].Get() : nullptr;
}

PanelMenuEventsObject& PanelMenuEvents::Card(size_t index)
{
    while (m_cards.size() <= index)
        m_cards.push_back(Templates::Make<PanelMenuEventsObject>("03_UI_Assets/Prefabs/Menu/PanelMenuEventsObject",
                                                                 objEvents->Object()));
    return *m_cards[index];
}

void PanelMenuEvents::ShowOverview()
{
    panelEvents->SetActive(true);
    LoadEvents();
}

void PanelMenuEvents::HideOverview()
{
    panelEvents->SetActive(false);
    objEmpty->SetActive(false);
}

void PanelMenuEvents::LoadEvents()
{
    size_t count = 0;
    bool hasMain = false;
    for (const auto& event : EventManager::Current().GetEvents(Mode(), QV_LeagueStatus::None)) {
        if (!IsListed(event)) continue;
        PanelMenuEventsObject& card = Card(count++);
        card.EnableEvent(event);
        card.SetMain(card.IsOpen() && !hasMain);
        hasMain |= card.IsOpen();
    }
    for (size_t i = count; i < m_cards.size(); ++i) m_cards[i]->DisableEvent();
    objEmpty->SetActive(count == 0);
    const bool fits = objEvents->cellWidth * static_cast<float>(count) <= UIManager::GetRelativeSize().x;
    panelEventsScroll->contentPivot = fits ? Pivot::Center : Pivot::Left;
    objEvents->Reposition();
    panelEventsScroll->InvalidateBounds();
    panelEventsScroll->ResetPosition();
}

/// The event in which the player was is over: his team is free, and he is told if he was on his way. False where it
/// goes on.
bool PanelMenuEvents::LeaveEnded()
{
    Team& team = ModeTeam();
    const EventManager::EventPtr event = EventManager::Current().GetEventWRTLeagueID(team.m_id);
    if (team.m_id.empty() || (event && event->Status() == QV_LeagueStatus::Started)) return false;
    const bool isOnTheWay = !team.m_bTeamEditOptionEnabled || State() > eMapStep::OVERVIEW;
    if (const auto way = PvEProgressionData::Of(event)) way->ResetProgression();
    team.ResetCharacters();
    team.m_id.clear();
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    m_event = GameManager::m_instance->m_PvEEvent = nullptr;
    if (isOnTheWay) Popups::Open<PanelPopupOk>(Texts::Get("k_EVENT_ENDED"), Texts::Get("k_EVENT_ENDED_DESC"), false);
    return true;
}

/// Events begin and end while he looks. What a fight has brought is shown first.
void PanelMenuEvents::OnEventsRefresh()
{
    if (m_stateProgress || State() == eMapStep::NONE) return;
    if (LeaveEnded()) AttemptChangeState(eMapStep::OVERVIEW);
    if (State() == eMapStep::OVERVIEW) LoadEvents();
}

// --- Into one of them

void PanelMenuEvents::OnSelectEvent(const std::shared_ptr<EventData>& event)
{
    if (GetInTransition() || m_stateProgress || !EventManager::Current().SelectEvent(event)) return;
    m_event = event;
    FillTeam();
    RefreshData();
    AttemptChangeState(ModeTeam().m_bTeamEditOptionEnabled ? eMapStep::SELECT_EPISODE : eMapStep::SELECT_NODE);
}

void PanelMenuEvents::ShowEpisodes()
{
    PanelMenuEpisodeSelect::EnableDifficultySelect(
        {.progression = Way(), .place = {}, .title = m_event->league->name, .subtitle = m_event->league->description},
        m_episode, Bind(this, &PanelMenuEvents::OnDifficultySelect));
}

void PanelMenuEvents::OnDifficultySelect(int difficulty)
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(m_event);
    if (!way->IsOpen(difficulty)) {
        const bool isDone = way->GetCompletions(difficulty) > 0;
        const char* reason = isDone ? "k_EVENT_DIFFICULTY_COMPLETE" : "k_EVENT_DIFFICULTY_LOCKED";
        Popups::Open<PanelPopupOk>(m_event->league->name, Texts::Get(reason), false);
        return;
    }
    m_difficulty = difficulty;
    m_node = 0;
    m_episode->SetOverrideTraversalCost(difficulty);
    AttemptChangeState(eMapStep::SELECT_TEAM);
}

bool PanelMenuEvents::EnterDifficulty() { return PvEProgressionData::Of(m_event)->EnterDifficulty(m_difficulty); }

PanelMenuNodeSelect::Map PanelMenuEvents::GetMap() const
{
    return {.progression = Way(),
            .episode = m_episode,
            .place = {.node = m_node, .difficulty = m_difficulty},
            .title = m_event->league->name,
            .subtitle = EpisodeDifficulty::GetDifficultyText(
                m_episode->GetDifficulty(m_difficulty)->GetTargetDifficulty(static_cast<eDifficulty>(m_difficulty))),
            .rival = {},
            .nodeProgress = m_stateProgress};
}

/// Out of an event leads only giving up.
void PanelMenuEvents::OnEventsBack()
{
    if (!m_stateProgress && State() == eMapStep::SELECT_NODE && !ModeTeam().m_bTeamEditOptionEnabled)
        PanelMenuNodeSelect::OnQuitEpisodeEvent();
    else
        OnBack();
}

Routine PanelMenuEvents::DelayedProgress()
{
    const bool isOver = ModeTeam().m_bTeamEditOptionEnabled;
    co_await ShowNodeProgress();
    if (isOver) co_await Celebrate(Texts::Format("k_EVENT_WON", m_event->league->name), "");
    EndProgress();
    if (LeaveEnded()) {
        AttemptChangeState(eMapStep::OVERVIEW);
        co_return;
    }
    RefreshData();
    if (isOver)
        AttemptChangeState(eMapStep::SELECT_EPISODE);
    else
        UIManager::GetInstance()->ToggleNavigation(true, false);
}

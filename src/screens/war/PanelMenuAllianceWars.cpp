#include "screens/war/PanelMenuAllianceWars.h"

#include "backend/QV_League.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/story/MapPayments.h"
#include "roster/teams/Team.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/PanelMenuAllianceProgress.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/war/PanelMenuAllianceWarEventObject.h"
#include "screens/war/PanelMenuAllianceWarSeasonObject.h"
#include "screens/war/PanelMenuNodeSelectWarObject.h"
#include "services/analytics/Reports.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

using enum eAllianceWarStates;

LISTED_COMPONENT(PanelMenuAllianceWars);

void PanelMenuAllianceWars::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelEvents, panelEventsScroll, gridEvents, objEmpty, objWarSeason, panelAllianceWarProgress);
    SKIPPED(f, m_cards, m_mapState, m_phase);
}

static AllianceWarManager& Wars() { return *AllianceWarManager::Instance(); }

void PanelMenuAllianceWars::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    panelAllianceWarProgress->Initialize(false);
    untilDestroyed.Add(OnSelectWarEvent, this, &PanelMenuAllianceWars::OnSelectWar);
    untilDestroyed.Add(OnWarsBackEvent, this, &PanelMenuAllianceWars::OnWarsBack);
    untilDestroyed.Add(OnAllianceWarMapEvent, this, &PanelMenuAllianceWars::ShowWarMap);
}

/// Connects the handlers for changes of the wars. Called early, so that changes during the opening animation aren't
/// missed.
void PanelMenuAllianceWars::ListenToWars()
{
    const auto refresh = [this](const auto&...) {
        if (State() == eMapStep::OVERVIEW) LoadEvents();
    };
    sinceFilled.Add(AllianceWarManager::OnWarStatusChanged, this, [this](auto&&...) { OnWarStatusChanged(); });
    sinceFilled.Add(OnWarsRefreshEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnRefreshEnlistStatusEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnRivalFound, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnRefreshMemsInfoEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnRefreshMapInfoEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnRefreshRivalMapInfoEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnStandingEvent, this, refresh);
    sinceFilled.Add(AllianceWarManager::OnGetResultInfoEvent, this, refresh);
    sinceFilled.Add(EventManager::OnEventsAdded, this, refresh);
    // the player may have become a leader or lost this role, which changes what the cards offer
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, refresh);
}

/// Opens the screen where the player left it, unless the war has reached another phase.
void PanelMenuAllianceWars::PrepareEnablePanel(bool)
{
    // the player may have left the screen while points were being counted
    panelAllianceWarProgress->Disable(true);
    // a test or tool shows the screen without a game, so there are no wars
    if (!AllianceWarManager::Instance()) return HideOverview();
    ListenToWars();
    if (const auto& map = Wars().MapData(); map && std::exchange(map->cameTooLate, false))
        Popups::Open<PanelPopupOk>(Texts::Get("k_EVENT_ENDED"), Texts::Get("k_WAR_TOO_LATE"), false);
    const bool isNew = State() == eMapStep::NONE && !IsBackFrom(eGameMode::ALLIANCE_WAR);
    const bool isElsewhere = State() > eMapStep::OVERVIEW && m_phase != Wars().WarStatus();
    m_phase = Wars().WarStatus();
    if (isNew && m_phase == eAllianceWarStates::NONE) Reports::Record("Alliance_Events");
    if (isNew || isElsewhere) return AttemptChangeState(eMapStep::OVERVIEW);
    GameManager::SetMode(Mode());
    Resume();
    if (State() != eMapStep::OVERVIEW) PanelMenuSubNavigation::ShowNoTabs();
}

void PanelMenuAllianceWars::PrepareDisablePanel(bool instant)
{
    if (AllianceWarManager::Instance()) Wars().StopChoosing();
    PanelMenuMapMode::PrepareDisablePanel(instant);
}

// --- The war that runs

eGameMode PanelMenuAllianceWars::Mode() const
{
    return Wars().WarStatus() == DEFENSE ? eGameMode::ALLIANCE_DEFENSE : eGameMode::ALLIANCE_WAR;
}

std::shared_ptr<WarMapData> PanelMenuAllianceWars::WarMap() const
{
    const bool isDefence = Wars().WarStatus() == DEFENSE || m_mapState == eAllianceWarMapState::DEFENCE_MAP;
    return isDefence ? Wars().DefenceMap() : Wars().MapData();
}

std::shared_ptr<MapProgression> PanelMenuAllianceWars::GetProgression() const { return WarMap(); }

void PanelMenuAllianceWars::RefreshData()
{
    const std::shared_ptr<WarMapData> map = WarMap();
    m_episode = map ? map->Episode() : nullptr;
    if (!map) return;
    m_difficulty = map->m_currentDifficultyIndex;
    m_node = m_stateProgress ? map->nodeProgress->node : map->m_currentNodeIndex;
}

// --- Its card, and the others

void PanelMenuAllianceWars::ShowOverview()
{
    panelEvents->SetActive(true);
    PanelMenuAllianceHome::OnShowTabsEvent();
    LoadEvents();
}

void PanelMenuAllianceWars::HideOverview() { panelEvents->SetActive(false); }

/// Returns the wars for which there are cards: all that are running, and the next one of each name, since later wars of
/// the same name don't differ from it.
static std::vector<std::shared_ptr<EventData>> ListedWars()
{
    std::vector<std::shared_ptr<EventData>> wars = AllianceWarManager::GetWars(), listed;
    for (const auto& war : wars) {
        const auto isAlike = [&](const auto& other) { return other->league->name == war->league->name; };
        if (war->Status() == QV_LeagueStatus::Started || std::ranges::none_of(listed, isAlike)) listed.push_back(war);
    }
    return listed;
}

void PanelMenuAllianceWars::LoadEvents()
{
    const std::vector<std::shared_ptr<EventData>> wars = ListedWars();
    while (m_cards.size() < wars.size())
        m_cards.push_back(Templates::Make<PanelMenuAllianceWarEventObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceWarEventObject", gridEvents->Object()));
    for (size_t i = 0; i < m_cards.size(); ++i)
        i < wars.size() ? m_cards[i]->EnableWarObject(wars[i]) : m_cards[i]->DisableWarObject();
    objEmpty->SetActive(wars.empty());
    gridEvents->Reposition();
    panelEventsScroll->InvalidateBounds();
    panelEventsScroll->RestrictWithinBounds(true);
    objWarSeason->EnableSeason(AllianceWarManager::CurrentSeasonEventData());
}

void PanelMenuAllianceWars::OnWarStatusChanged()
{
    if (IsShowingResult() || State() == eMapStep::NONE) return;
    m_phase = Wars().WarStatus();
    State() == eMapStep::OVERVIEW ? LoadEvents() : AttemptChangeState(eMapStep::OVERVIEW);
}

// --- Into it

void PanelMenuAllianceWars::OnSelectWar(const std::shared_ptr<EventData>& war)
{
    if (!GetActive() || GetInTransition() || IsShowingResult() || war != Wars().CurrentEventData()) return;
    Wars().LoadMissingData(Bind(this, [this](bool isDone) {
        if (isDone && GetActive() && State() == eMapStep::OVERVIEW) EnterWar();
    }));
}

/// Returns the rating of the rival's best defender, which the player's team is compared with.
static int RatingOf(const RivalInfo& rival)
{
    float best = 1.0f;
    for (const ActiveMemberInfo& member : rival.m_ActiveMemberInfoList)
        for (const DefendingCharacterData& defender : member.m_ListOfDefendingCharacters)
            if (defender.m_NodeID >= 0) best = std::max(best, defender.m_rating);
    return ToInt(best);
}

/// Opens the war's map, or the choice of a team if the player hasn't chosen one yet.
void PanelMenuAllianceWars::EnterWar()
{
    m_mapState = eAllianceWarMapState::ATTACK_MAP;
    if (!WarMap()) return LoadEvents();
    GameManager::SetMode(Mode());
    // a team that was chosen for another war is emptied
    if (ModeTeam().m_id != Wars().CurrentEventData()->league->id) ModeTeam().Reset();
    RefreshData();
    PanelMenuSubNavigation::ShowNoTabs();
    m_episode->GetDifficulty(m_difficulty)->m_targetRating = RatingOf(*Wars().Rival());
    AttemptChangeState(ModeTeam().m_bTeamEditOptionEnabled ? eMapStep::SELECT_TEAM : eMapStep::SELECT_NODE);
}

void PanelMenuAllianceWars::PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const
{
    const bool isDefence = Mode() == eGameMode::ALLIANCE_DEFENSE;
    opening.energy = 0;
    const ActiveMemberInfo* own = Wars().OwnMemberInfo();
    const bool isLeftOut = Wars().IsDefenceFull() && !(own && own->DefendersPlaced() > 0);
    opening.rule = Texts::Get(!isDefence ? "k_WAR_TEAM_ATTACK" : isLeftOut ? "k_WAR_EDIT_FULL" : "k_WAR_TEAM_DEFENCE");
    if (isDefence) opening.episode = nullptr; // the opponents of the defenders aren't known yet
    opening.beginnings = OpenNodes(*WarMap());
}

void PanelMenuAllianceWars::BeginEpisode(const std::vector<SquadInfo>& ids, int)
{
    LockTeam(ids, Wars().CurrentEventData()->league->id);
    Wars().UpdateMyActiveMemberData(nullptr);
    RefreshData();
    AttemptChangeState(eMapStep::SELECT_NODE);
}

/// A war has only one map, so there is no episode to choose, and the list of wars is shown instead.
void PanelMenuAllianceWars::ShowEpisodes() { AttemptChangeState(eMapStep::OVERVIEW); }

PanelMenuNodeSelect::Map PanelMenuAllianceWars::GetMap() const
{
    const bool isDefence = WarMap() == Wars().DefenceMap();
    // the battle has begun without any defenders, and they can't be placed any more
    const bool isUndefended = Wars().CanAttack() && Wars().DefendersPlaced() == 0;
    return {.progression = GetProgression(),
            .episode = m_episode,
            .place = {.node = m_node, .difficulty = m_difficulty},
            .title = Wars().CurrentEventData()->league->name,
            .subtitle = Texts::Get(!isDefence     ? "k_WAR_MAP_ATTACK_INFO"
                                   : isUndefended ? "k_WAR_MAP_DEFENCE_NONE"
                                                  : "k_WAR_MAP_DEFENCE_INFO"),
            .end = GameManager::TimeInSeconds() + Wars().TimeRemaining(*Wars().CurrentEventData()),
            .rival = {},
            .isDefence = isDefence,
            .nodeProgress = m_stateProgress};
}

void PanelMenuAllianceWars::ShowWarMap(eAllianceWarMapState map)
{
    if (State() != eMapStep::SELECT_NODE || IsShowingResult() || m_mapState == map) return;
    m_mapState = map;
    RefreshData();
    ShowMap();
}

void PanelMenuAllianceWars::ReserveNode(const Answer& answer) { Wars().TryGetFightAccessLock(m_node, answer); }

void PanelMenuAllianceWars::EnterFight(const Answer& answer)
{
    Wars().EnterFight([answer, node = m_node](bool isThere) {
        if (!isThere) PanelMenuNodeSelectWarObject::ExplainClosedNode(node);
        answer(isThere);
    });
}

void PanelMenuAllianceWars::OnWarsBack()
{
    if (panelAllianceWarProgress->ClosePage()) return;
    if (State() != eMapStep::SELECT_NODE || IsBusy() || GetInTransition()) return OnBack();
    if (m_mapState == eAllianceWarMapState::DEFENCE_MAP) return ShowWarMap(eAllianceWarMapState::ATTACK_MAP);
    AttemptChangeState(eMapStep::OVERVIEW);
}

// --- Results of a fight

/// Returns the points that a fight has brought, line by line. They are added to the season's points only when the war
/// has ended.
static PanelMenuAllianceProgress::Tally TallyOf(const EventData& war, const WarScores::Points& earned)
{
    PanelMenuAllianceProgress::Tally tally{.title = war.league->name,
                                           .parts = {{Texts::Get("k_WAR_POINTS_NODE"), earned.transition}}};
    if (earned.attackBonus > 0) tally.parts.push_back({Texts::Get("k_WAR_POINTS_BONUS"), earned.attackBonus});
    return tally;
}

Routine PanelMenuAllianceWars::DelayedProgress()
{
    const std::shared_ptr<WarMapData> map = WarMap();
    const std::shared_ptr<EventData> war = Wars().CurrentEventData();
    if (!map || !war) { // the war has ended during the fight
        EndProgress();
        AttemptChangeState(eMapStep::OVERVIEW);
        co_return;
    }
    if (const auto earned = std::exchange(map->earned, {}))
        co_await panelAllianceWarProgress->TallyProgress(TallyOf(*war, *earned));
    co_await ShowNodeProgress();
    const bool isOver = map->IsWhole();
    if (isOver || !MapPayments::UnshownOf(Mode()).IsNothing())
        co_await Celebrate(Texts::Get(isOver ? "k_WAR_ALL_CAPTURED" : "k_WAR_CROSSED"));
    EndProgress();
    RefreshData();
    UIManager::GetInstance()->ToggleNavigation(true, false);
    if (isOver) AttemptChangeState(eMapStep::OVERVIEW);
}

/// Leaves the map if the battle has ended during the fight, or while its result was shown.
void PanelMenuAllianceWars::RefreshAfterFight()
{
    if (!Wars().CanAttack()) AttemptChangeState(eMapStep::OVERVIEW);
}

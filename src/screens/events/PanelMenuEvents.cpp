#include "screens/events/PanelMenuEvents.h"

#include "backend/LeagueSource.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "items/tables/Passes.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "player/passes/VipPassManager.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "screens/allianceevents/PanelPopupAlliancePlayerBonus.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/story/StoryNarration.h"
#include "screens/team/ChallengeCheck.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "services/analytics/Reports.h"
#include "shop/offers/OfferManager.h"
#include "social/events/CoopEventProgressionData.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <functional>

LISTED_COMPONENT(PanelMenuEvents);

void PanelMenuEvents::Describe(Fields& f)
{
    PanelMenuMapMode::Describe(f);
    MEMBERS(f, panelEvents, panelEventsScroll, objEvents, objEmpty, vipPassInfo);
    SKIPPED(f, m_event, m_cards, m_categories, m_selectedCategory);
}

eGameMode PanelMenuEvents::Mode() const { return eGameMode::PVE_EVENT; }
std::shared_ptr<PvEProgressionData> PanelMenuEvents::GetEventProgression() const
{
    return PvEProgressionData::Of(m_event);
}
std::shared_ptr<MapProgression> PanelMenuEvents::GetProgression() const { return GetEventProgression(); }

void PanelMenuEvents::InitializePanel()
{
    PanelMenuMapMode::InitializePanel();
    m_categories.Initialize();
    untilDestroyed.Add(OnSelectEventEvent, this, &PanelMenuEvents::OnSelectEvent);
}

void PanelMenuEvents::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::ShowNoTabs();
    // without a running game, as in tests of single screens, there are no events
    if (!GameManager::m_instance) return HideOverview();
    GameManager::SetMode(Mode());
    sinceFilled.Add(EventManager::OnEventsAdded, this, &PanelMenuEvents::OnEventsRefresh);
    sinceFilled.Add(EventManager::OnEventStatusChanged, this,
                    [this](const EventManager::EventPtr&, QV_LeagueStatus) { OnEventsRefresh(); });
    sinceFilled.Add(VipPassManager::OnVipPassStateChangedEvent, this,
                    [this](eSubscriptionVipPassType) { OnEventsRefresh(); });
    sinceFilled.Add(CoopEventProgressionData::OnChanged, this, [this](const CoopEventProgressionData& way) {
        if (&way == GetEventProgression().get()) ReturnIfBeatenByOther(way);
    });
    LeagueSource::Current().CheckForNewLeagues();
    m_event = EventManager::EventBeingPlayed(Mode());
    if (!GetProgression() || !GetProgression()->nodeProgress) LeaveEnded();
    Resume();
}

void PanelMenuEvents::RefreshData()
{
    const std::shared_ptr<PvEProgressionData> way = GetEventProgression();
    m_episode = way ? way->Episode() : nullptr;
    if (!way) return;
    m_difficulty = m_stateProgress ? way->nodeProgress->difficulty : std::max(way->m_currentDifficultyIndex, 0);
    m_node = m_stateProgress ? way->nodeProgress->node : way->m_currentNodeIndex;
    m_episode->SetOverrideTraversalCost(m_difficulty);
}

// --- The list of events

/// Whether the list shows the event. Endless events are only shown while they run, since their next beginning is no
/// news.
static bool IsListed(const EventManager::EventPtr& event)
{
    const bool isNews = !event->IsEndlessEvent || event->Status() == QV_LeagueStatus::Started;
    return event->CanShow() && isNews && event->modeData.IsShown() && PvEProgressionData::Of(event);
}

PanelMenuEvents::Events PanelMenuEvents::GetEvents()
{
    Events events = EventManager::Current().GetEvents(Mode(), QV_LeagueStatus::None);
    std::erase_if(events, [](const auto& event) { return !IsListed(event); });
    const auto next = std::ranges::stable_partition(
        events, [](const auto& event) { return event->Status() == QV_LeagueStatus::Started; });
    const Events running(events.begin(), next.begin());
    std::erase_if(events, [&](const auto& event) { // leaves out later dates of events that are running now
        return event->Status() != QV_LeagueStatus::Started &&
               std::ranges::any_of(running, [&](const auto& now) { return now->league->name == event->league->name; });
    });
    return events;
}

PanelMenuEventsObject* PanelMenuEvents::GetEventObject(size_t index) const
{
    return index < m_cards.size() ? m_cards[index].Get() : nullptr;
}

void PanelMenuEvents::ShowOverview()
{
    panelEvents->SetActive(true);
    LoadEvents();
    if (Mode() == eGameMode::ALLIANCE_EVENT) Reports::Record("Alliance_Events");
}

void PanelMenuEvents::HideOverview()
{
    panelEvents->SetActive(false);
    objEmpty->SetActive(false);
    vipPassInfo->SetActive(false);
    if (HasCategories()) PanelMenuSubNavigation::ShowNoTabs();
}

static bool HasVipEvents() { return PlayerData::Current().m_vipPassManager->Perks().m_VipEventAccess; }

void PanelMenuEvents::LoadEvents()
{
    Events events = GetEvents();
    if (HasCategories()) {
        LoadNav(events);
        std::erase_if(events, [this](const auto& event) {
            return m_categories.GetCategory(event->category)->m_tag != m_selectedCategory;
        });
    }
    DisplayEvents(events);
    const auto lacksPass = [](const auto& event) { return event->modeData.vip_pass && !HasVipEvents(); };
    vipPassInfo->SetActive(std::ranges::any_of(events, lacksPass));
    panelEventsScroll->ResetPosition();
}

void PanelMenuEvents::DisplayEvents(const Events& events)
{
    const std::string path = std::string("03_UI_Assets/Prefabs/Menu/") + EventObjectPath();
    while (m_cards.size() < events.size()) m_cards.push_back(Templates::Make<PanelMenuEventsObject>(path, *objEvents));
    bool hasMain = false;
    for (size_t i = 0; i < m_cards.size(); ++i) {
        if (i >= events.size()) {
            m_cards[i]->DisableEvent();
            continue;
        }
        m_cards[i]->EnableEvent(events[i]);
        m_cards[i]->SetMain(m_cards[i]->IsOpen() && !hasMain);
        hasMain |= m_cards[i]->IsOpen();
    }
    objEmpty->SetActive(events.empty());
    PlaceEvents(0.0f);
}

/// Places the cards side by side, each as wide as it needs. If there are only a few, all are enlarged.
void PanelMenuEvents::PlaceEvents(float seconds)
{
    constexpr float height = 700.0f, largest = 1.18f;
    float x = 0.0f;
    for (const auto& card : m_cards) {
        if (!card->Object().IsSetActive()) continue;
        const float middle = x + PanelMenuEventsObject::cardWidth * 0.5f;
        TweenPosition::Begin(card->Object(), seconds, {middle, 0.0f, 0.0f}, {.ease = Ease::InOut});
        x += card->Width();
    }
    const float scale = std::clamp(UIManager::GetRelativeSize().x / std::max(x, 1.0f), 1.0f, largest);
    objEvents->SetLocalScale(Vec3(scale));
    panelEventsScroll->SetWholeContent(Vec4(0.0f, -0.5f * height, x, 0.5f * height) * scale);
    panelEventsScroll->RestrictWithinBounds(seconds <= 0.0f);
}

// --- Their categories

void PanelMenuEvents::LoadNav(const Events& events)
{
    m_categories.Reset();
    for (EventSubNavigationInfoItem& item : m_categories.m_subnavigationItems) item.m_locked = true;
    for (const auto& event : events) {
        EventSubNavigationInfoItem& item = *m_categories.GetCategory(event->category);
        item.m_enabled = true;
        item.m_locked &= !event->IsOpenToPlayer();
    }
    if (!m_categories.IsEnabled(m_selectedCategory)) m_selectedCategory = m_categories.GetDefaultSelectedCategory();
    PanelMenuSubNavigation::Labels labels;
    int selected = -1;
    for (const EventSubNavigationInfoItem& item : m_categories.m_subnavigationItems) {
        if (item.m_tag == m_selectedCategory) selected = static_cast<int>(labels.size());
        labels.push_back(item.m_enabled ? Texts::Get(item.m_title) : std::string());
    }
    PanelMenuSubNavigation::OnSubNavigationNavEvent(selected, labels,
                                                    [this](int tab) { return OnAttemptEventsNavigation(tab); });
    for (size_t i = 0; i < labels.size(); ++i)
        PanelMenuSubNavigation::OnEnableLockEvent(static_cast<int>(i), m_categories.m_subnavigationItems[i].m_locked);
}

bool PanelMenuEvents::OnAttemptEventsNavigation(int tab)
{
    if (GetInTransition()) return false;
    m_selectedCategory = m_categories.m_subnavigationItems[static_cast<size_t>(tab)].m_tag;
    LoadEvents();
    return true;
}

void PanelMenuEvents::ShowEvent(const std::shared_ptr<EventData>& event)
{
    const bool isOnTheWay = State() > eMapStep::OVERVIEW && !ModeTeam().m_bTeamEditOptionEnabled;
    if (isOnTheWay && m_event && m_event != event && !IsShowingResult())
        Popups::Open<PanelPopupOk>(event->league->name,
                                   Texts::Format("k_POP_EVT_PROMO_ACT_EVENT_INFO", m_event->league->name), false);
    if (isOnTheWay || IsShowingResult()) return;
    AttemptChangeState(eMapStep::OVERVIEW);
    if (HasCategories()) m_selectedCategory = m_categories.GetCategory(event->category)->m_tag;
    LoadEvents();
    if (event->Status() == QV_LeagueStatus::Started && event->IsOpenToPlayer()) SelectEvent(event);
}

// --- Events begin and end

/// Leaves the player's event if it has ended, or if it needs a VIP pass that has expired: the team becomes free, and a
/// player who had begun the event is told. The progress is kept, since the device's clock may have been wrong, or the
/// player may get another pass. False if the event goes on.
bool PanelMenuEvents::LeaveEnded()
{
    Team& team = ModeTeam();
    const EventManager::EventPtr event = EventManager::Current().GetEventWRTLeagueID(team.m_id);
    const bool isRunning = event && event->Status() == QV_LeagueStatus::Started;
    if (team.m_id.empty() || (isRunning && event->modeData.HasVipAccess())) return false;
    // no table lists the event now, but the progress is kept, since a server may still list it
    if (!event && EventManager::Current().IsProgressKept(team.m_id)) return false;
    const bool isOnTheWay = !team.m_bTeamEditOptionEnabled || State() > eMapStep::OVERVIEW;
    if (isOnTheWay && event && !isRunning) Reports::Record("OnEventTimedOut");
    PvEProgressionData::LeaveEvent(Mode());
    m_event = nullptr;
    if (isOnTheWay)
        Popups::Open<PanelPopupOk>(Texts::Get(isRunning ? "k_EVENT_VIP_PASS_OVER" : "k_EVENT_ENDED"),
                                   Texts::Get(isRunning ? "k_VIP_ACCESS_DENIED_TEXT" : "k_EVENT_ENDED_DESC"), false);
    return true;
}

/// Takes the player back to the map if another player has beaten the opponent first.
void PanelMenuEvents::ReturnIfBeatenByOther(const CoopEventProgressionData& way)
{
    const CooperativeTarget* target = way.coopTargets.GetTargetByFightIndex(m_node);
    const bool isBeaten = way.m_currentDifficultyIndex == 0 && target && target->IsCompleted();
    if (!isBeaten || State() != eMapStep::SELECT_SQUAD || !MenuScreens::GetWaiting<PanelMenuSquadSelect>(*this)) return;
    Popups::Open<PanelPopupOk>(Texts::Get("k_UGE_DEFEATED_HEADER"), Texts::Get("k_UGE_DEFEATED_TEXT"), false);
    AttemptChangeState(eMapStep::SELECT_NODE);
}

/// Updates the screen when events begin or end, but not while results of a fight are shown. Goes back to the list of
/// events if the chosen one has ended, or if the player's progress in it (GetEventProgression) can't be read: a server
/// may have changed the event's map to one that only later versions of the game know.
void PanelMenuEvents::OnEventsRefresh()
{
    if (IsShowingResult() || State() == eMapStep::NONE) return;
    if (LeaveEnded() || !GetEventProgression()) AttemptChangeState(eMapStep::OVERVIEW);
    if (State() == eMapStep::OVERVIEW) LoadEvents();
}

void PanelMenuEvents::RefreshAfterFight()
{
    if (State() > eMapStep::OVERVIEW) OnEventsRefresh();
}

// --- Into one of them

/// Whether the player is already taking part in another cooperative event, which has to end first.
static bool IsBesideOther(const EventData& event)
{
    if (event.mode == eGameMode::ALLIANCE_EVENT || event.pveModeObjective != ePvEEventMode::COOP || event.bIsSelected)
        return false;
    const auto chosen = EventManager::Current().GetEvents(event.mode, QV_LeagueStatus::Started, true);
    return std::ranges::any_of(chosen,
                               [](const auto& other) { return other->pveModeObjective == ePvEEventMode::COOP; });
}

bool PanelMenuEvents::CheckEntry(const std::shared_ptr<EventData>& event)
{
    const auto tell = [](const char* reason) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_NAV_EVENTS"), Texts::Get(reason), false);
        return false;
    };
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
    if (!way || event->Status() == QV_LeagueStatus::Completed) return false;
    if (event->Status() != QV_LeagueStatus::Started) return tell("k_EVENT_UPCOMING_DESC");
    if (way->IsCompleted()) return tell("k_EVENT_PROGRESSION_COMPLETE");
    if (IsBesideOther(*event)) return tell("k_MULTIPLE_CO_OP_EVENTS");
    if (!event->modeData.HasVipAccess()) return tell("k_VIP_ACCESS_DENIED_TEXT");
    const bool isOnTheWay = event == EventManager::EventBeingPlayed(Mode()) && !ModeTeam().m_bTeamEditOptionEnabled;
    if (isOnTheWay || event->modeData.CanEnter()) return true;
    PanelPopupEntryCriteria::Refuse(*event, eIngameOfferPlacement::EVENT_CHARACTER_UPSALE);
    if (Mode() == eGameMode::PVE_EVENT || Mode() == eGameMode::ROAD_TO_GLORY)
        Reports::Record("OnEventsBegin", {{"event", *event},
                                          {"isAllowed", false},
                                          {"step", "Refused"},
                                          {"currency", eCurrency::None},
                                          {"price", 0}});
    return false;
}

void PanelMenuEvents::SetCurrentEvent(const std::shared_ptr<EventData>& event)
{
    m_event = event;
    RefreshData();
    if (Mode() == eGameMode::ALLIANCE_EVENT) Reports::Record("Alliance_Event_Enter");
}

bool PanelMenuEvents::HasOneMap(const EventData& event)
{
    return event.pveModeObjective == ePvEEventMode::SINGLE_DIFFICULTY || event.pveModeObjective == ePvEEventMode::COOP;
}

void PanelMenuEvents::SelectEvent(const std::shared_ptr<EventData>& event)
{
    if (!CheckEntry(event) || !EventManager::Current().SelectEvent(event)) return;
    SetCurrentEvent(event);
    if (!ModeTeam().m_bTeamEditOptionEnabled) return AttemptChangeState(eMapStep::SELECT_NODE);
    if (!HasOneMap(*event)) return AttemptChangeState(eMapStep::SELECT_EPISODE);
    m_difficulty = m_node = 0;
    AttemptChangeState(eMapStep::SELECT_TEAM);
}

void PanelMenuEvents::OnSelectEvent(const std::shared_ptr<EventData>& event)
{
    if (GetActive() && event->mode == Mode() && !GetInTransition() && !IsShowingResult()) SelectEvent(event);
}

PanelMenuEpisodeSelect::Card PanelMenuEvents::CardOf(int difficulty) const
{
    const std::shared_ptr<PvEProgressionData> way = GetEventProgression();
    const DifficultyProgressionData* record = std::as_const(*way).GetDifficultyData(
        ModeProgression::Place{.episode = way->m_currentEpisodeIndex, .difficulty = difficulty});
    const auto frequency = m_episode->m_costDebitFrequencey;
    PanelMenuEpisodeSelect::Card card{.replays = way->GetCompletions(difficulty),
                                      .mostReplays = way->ReplayMax(difficulty)};
    if (record && m_episode->m_IsBranchNode) card.captured = record->NodesProgress();
    if (frequency == eCostDebitFrequencey::ONCE_PER_DIFFICULTY ||
        frequency == eCostDebitFrequencey::EVERY_ENTRY_DIFFICULTY)
        card.cost = way->GetEntryCost(difficulty);
    card.isPaidOnce = frequency == eCostDebitFrequencey::ONCE_PER_DIFFICULTY;
    return card;
}

/// Shows the event's maps. If it has only one, there is nothing to choose, and the list of events is shown instead.
void PanelMenuEvents::ShowEpisodes()
{
    if (HasOneMap(*m_event)) return AttemptChangeState(eMapStep::OVERVIEW);
    const auto describe = [this, way = GetEventProgression()](int difficulty) {
        PanelMenuEpisodeSelect::Card card = CardOf(difficulty);
        card.isCompleted = !way->IsOpen(difficulty) && way->GetCompletions(difficulty) > 0;
        if (way->IsOpen(difficulty) || card.isCompleted || difficulty == 0) return card;
        card.closedTitle = Texts::Get("k_EVENT_COMPLETE_LOCKED");
        card.closed = NameOf(difficulty - 1);
        return card;
    };
    PanelMenuEpisodeSelect::EnableDifficultySelect(*this,
                                                   {.progression = GetProgression(),
                                                    .place = {},
                                                    .title = m_event->league->name,
                                                    .subtitle = m_event->league->description,
                                                    .end = m_event->EndOfMap(),
                                                    .describe = describe},
                                                   m_episode, Bind(this, &PanelMenuEvents::OnDifficultySelect));
}

void PanelMenuEvents::ExplainClosed(int difficulty)
{
    const bool isDone = GetEventProgression()->GetCompletions(difficulty) > 0;
    Popups::Open<PanelPopupOk>(m_event->league->name,
                               Texts::Get(isDone ? "k_EVENT_DIFFICULTY_COMPLETE" : "k_EVENT_DIFFICULTY_LOCKED"), false);
}

void PanelMenuEvents::OnDifficultySelect(int difficulty)
{
    if (!GetEventProgression()->IsOpen(difficulty)) return ExplainClosed(difficulty);
    if (!GetEventProgression()->IsOnlyRepeated(difficulty)) return ChooseTeam(difficulty);
    const auto goOn = Bind(this, [this, difficulty] { ChooseTeam(difficulty); });
    const auto isHere = [this, isOpen = StillOpen()] { return isOpen() && State() == eMapStep::SELECT_EPISODE; };
    Popups::Ask<PanelPopupYesNo>("RewardsAlreadyClaimed", While(isHere, IfYes(goOn)),
                                 PanelPopupYesNo::Question{.title = m_event->league->name,
                                                           .info = Texts::Get("k_POP_REWARDS_ALREADY_CLAIMED"),
                                                           .positive = true});
}

/// Opens the choice of a team for a difficulty. Reads the event's map again first, since a server may have changed it.
void PanelMenuEvents::ChooseTeam(int difficulty)
{
    RefreshData();
    m_difficulty = difficulty;
    m_node = 0;
    m_episode->SetOverrideTraversalCost(difficulty);
    AttemptChangeState(eMapStep::SELECT_TEAM);
}

void PanelMenuEvents::PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const
{
    const Currency cost = GetEventProgression()->GetEntryCost(m_difficulty);
    opening.event = m_event;
    opening.onWarn = std::bind_front(&PanelMenuEvents::WarnOfTeam, this);
    if (m_event->ConfigSlotCount > 0) opening.slots = std::min(opening.slots, m_event->ConfigSlotCount);
    if (!cost.Valid()) return;
    opening.cost = cost;
    opening.energy = 0;
}

bool PanelMenuEvents::WarnOfTeam(const std::vector<SquadInfo>& ids, const PopupManagerButtonDelegate& callback) const
{
    std::vector<CharacterDetails*> team;
    for (const SquadInfo& who : ids) team.push_back(PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity));
    return ChallengeCheck::ShowWhetherTeamSuits(m_event->eventTag, GetEventProgression()->TargetOf(m_difficulty), team,
                                                callback);
}

bool PanelMenuEvents::IsAdmitted(const CharacterDetails& character) const
{
    return m_event->modeData.GetEligible(character);
}

/// Enters the chosen difficulty, unless the event has ended while the player was choosing.
void PanelMenuEvents::EnterDifficulty(const Answer& answer)
{
    if (LeaveEnded()) return AttemptChangeState(eMapStep::OVERVIEW);
    GetEventProgression()->EnterDifficulty(m_difficulty, answer);
}

void PanelMenuEvents::OnEpisodeBegun()
{
    if (HasCategories()) EventsSubNavigationInfo::CountPlayed(m_categories.GetCategory(m_event->category)->m_tag);
    const int place = Mode() == eGameMode::CAMPAIGN_EVENT ? GetEventProgression()->m_currentEpisodeIndex : m_difficulty;
    OfferManager::Instance().AttemptOffer(
        {.placement = eIngameOfferPlacement::EVENT_START, .eventId = m_event->league->id, .difficulty = place});
}

/// The dialogue before a fight. It isn't repeated after a defeat.
PanelMenuNarration::Lines PanelMenuEvents::GetNarration(const NodeFight& fight) const
{
    if (GetEventProgression()->HasLostHere()) return {};
    return StoryNarration::GetEventNarrationData(*m_episode, fight);
}

std::string PanelMenuEvents::NameOf(int difficulty) const
{
    return EpisodeDifficulty::GetDifficultyText(GetEventProgression()->TargetOf(difficulty));
}

/// Returns the difficulty's name, and how often the player has won it if that makes its opponents stronger.
std::string PanelMenuEvents::StrengthOf(int difficulty) const
{
    const std::string name = NameOf(difficulty);
    const int won = m_event->EnableDifficultyScaling ? GetEventProgression()->GetCompletions(difficulty) : 0;
    return won > 0 ? Texts::Format("k_EVENT_COMPLETIONS", name, won) : name;
}

/// Returns a function that opens a popup about what repeated victories have changed, such as points and the opponents'
/// strength. Empty if they have changed nothing.
std::function<void()> PanelMenuEvents::Completions() const
{
    using Bonus = PanelPopupAlliancePlayerBonus::Bonus;
    const bool hasWon = GetEventProgression()->GetCompletions(m_difficulty) > 0;
    if (!hasWon || !Bonus::Of(m_event, m_difficulty).HasGrown()) return {};
    return [event = m_event, difficulty = m_difficulty] {
        Popups::Open<PanelPopupAlliancePlayerBonus>(Bonus::Of(event, difficulty));
    };
}

PanelMenuNodeSelect::Map PanelMenuEvents::GetMap() const
{
    return {.progression = GetProgression(),
            .episode = m_episode,
            .place = {.node = m_node, .difficulty = m_difficulty},
            .title = m_event->league->name,
            .subtitle = StrengthOf(m_difficulty),
            .end = m_event->EndOfMap(),
            .rival = {},
            .onCompletions = Completions(),
            .nodeProgress = m_stateProgress};
}

// --- Out of it

bool PanelMenuEvents::HasScreenBefore() const { return PanelMenuEventTypeSelection::HasChoice(); }

/// Handles the back button. From an event that has begun, the player can go to the other events, but leave it only by
/// giving up.
void PanelMenuEvents::OnEventsBack()
{
    const bool isOnTheWay = State() == eMapStep::SELECT_NODE && !ModeTeam().m_bTeamEditOptionEnabled;
    if (IsBusy() || GetInTransition() || (!isOnTheWay && State() > eMapStep::OVERVIEW)) return OnBack();
    if (HasScreenBefore())
        PanelMenuEventTypeSelection::OnShowTypesEvent();
    else if (isOnTheWay)
        PanelMenuNodeSelect::OnQuitEpisodeEvent();
    else
        OnBack();
}

bool PanelMenuEvents::IsBackToOverview() const { return GetEventProgression()->IsCompleted() || HasOneMap(*m_event); }

Routine PanelMenuEvents::ShowWonRewards()
{
    const std::string part = HasOneMap(*m_event) ? "" : " (" + NameOf(m_difficulty) + ")";
    co_await Celebrate(Texts::Format("k_EVENT_WON", m_event->league->name + part));
}

Routine PanelMenuEvents::DelayedProgress()
{
    const bool isOver = ModeTeam().m_bTeamEditOptionEnabled;
    co_await ShowNodeProgress();
    if (isOver) co_await ShowWonRewards();
    EndProgress();
    if (LeaveEnded() || (isOver && IsBackToOverview())) {
        AttemptChangeState(eMapStep::OVERVIEW);
        co_return;
    }
    // the player may enter the event again, and then meets opponents who suit the strength that the player has by now
    if (isOver) m_event->ChooseGroup();
    RefreshData();
    if (isOver)
        AttemptChangeState(eMapStep::SELECT_EPISODE);
    else
        UIManager::GetInstance()->ToggleNavigation(true, false);
}

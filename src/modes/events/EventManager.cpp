#include "modes/events/EventManager.h"

#include "backend/LeagueSource.h"
#include "backend/QV_LeagueGroup.h"
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventPlaces.h"
#include "modes/events/EventReader.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/SaveAtServer.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

EventManager& EventManager::Current()
{
    static EventManager& none = *new EventManager(*new LeagueSource);
    auto* manager = GameManager::Manager<EventManager>();
    return manager ? *manager : none;
}

static EventSpecificDataHandler& PlayedEvents()
{
    return PlayerProgressionData::Current().m_PvPProgressionData.m_EventSpecificDataHandler;
}

static bool IsSponsoredTag()
{
    const EventManager::EventPtr& event = VersusMode::Current().ModeEvent;
    return GameManager::Mode() == eGameMode::PVP_EVENT && event && event->m_bSponsored;
}

EventManager::EventManager(LeagueSource& source) : m_source(source)
{
    SynergyCollection::AreOff = IsSponsoredTag;
    m_leagues = source.leagues.OnLeagueStatusChangedEvent.Connect([this](const auto& league, QV_LeagueStatus before) {
        if (const EventPtr event = GetEventWRTLeagueID(league->id)) OnEventStatusChanged(event, before);
    });
    m_limits = EventData::OnProgressLimitCrossed.Connect(
        [this](EventData& event, const auto& reached, int last) { OnProgressLimitCrossed(event, reached, last); });
    const auto followShow = [this] {
        for (const EventPtr& event : m_events) event->UpdateForShow();
    };
    m_joined = PlayerTeamSystem::OnTeamSelectedEvent.Connect(followShow);
    m_left = PlayerTeamSystem::OnTeamDisolveEvent.Connect(followShow);
    m_groups = QV_AsyncMultiplayer::OnGetLeagueGroupSuccessEvent.Connect(
        [this](const auto& group, const auto& league, const auto&) { RememberGroup(group, league); });
    // the save also has the player's last known places
    m_places = source.OnBoardEvent.Connect([](const auto&, bool hasCome) {
        if (hasCome) PlayerSaveData::MarkForLater(eSave::EXISTING_EVENT_DATA);
    });
}

// --- Making events from leagues

static std::vector<std::string> SplitIds(const std::string& ids)
{
    std::vector<std::string> all;
    for (const std::string& id : Text::SplitWithoutEmpty(ids, ","))
        if (std::string name = Text::Trim(id); !name.empty()) all.push_back(std::move(name));
    return all;
}

static bool IsExcluded(const std::string& league)
{
    const std::vector<std::string> excluded = SplitIds(PluginsManager::GetVariableValue("EXCLUDED_EVENTS"));
    return std::ranges::find(excluded, league) != excluded.end();
}

static bool IsAtHome()
{
    return GameManager::m_state == eGameState::MENU && UIManager::GetStateMenu() == UIManager::MenuState::HOME;
}

/// Pays for nodes whose rewards hadn't been paid when the game ended, because the server didn't have the save yet.
Routine EventManager::PayLeftNodes()
{
    constexpr float betweenTries = 30.0f;
    bool isThere = false;
    co_await SaveAtServer(isThere);
    // only in the main menu, since elsewhere the player may be on the map of the unpaid node
    if (isThere && IsAtHome()) {
        for (const EventPtr& event : Events(m_events))
            if (const auto way = event->unpaid ? PvEProgressionData::Of(event) : nullptr) way->PayLeftNode();
        GameManager::Manager<PlayerSaveData>()->Save(true, true, false);
    }
    co_await Seconds(betweenTries);
}

/// Whether a message tells of rewards for points as soon as they are paid. Versus shows them in the results of a fight.
static bool IsShownAtOnce(eGameMode mode) { return mode == eGameMode::QUEST || mode == eGameMode::VEXHOLD; }

static void ShowPaidRewards(const EventData& event, const std::vector<RwdData>& paid)
{
    if (paid.empty()) return;
    std::vector<RewardItem> shown;
    double points = 0.0; // the most points that any of the paid rewards has asked for
    for (const RwdData& reward : paid) {
        shown.insert(shown.end(), reward.rewards.begin(), reward.rewards.end());
        points = std::max(points, reward.Limit());
    }
    const char* info = event.mode == eGameMode::QUEST ? "k_QUEST_MILESTONE_INFO" : "k_EVENT_MILESTONE_INFO";
    RewardAnalyser::CacheRewards(eGameMode::QUEST, event.league->name,
                                 Texts::Format(info, points, event.league->description), shown);
}

/// Removes completed events that the player hasn't joined and whose leagues no table lists any more.
void EventManager::DropEnded()
{
    const std::vector<QV_Leagues::League>& leagues = m_source.leagues.All();
    std::erase_if(m_events, [&](const EventPtr& event) {
        return event->Status() == QV_LeagueStatus::Completed && !event->bIsSelected &&
               std::ranges::find(leagues, event->league) == leagues.end();
    });
}

void EventManager::Update(int64_t now)
{
    m_source.Update(now);
    DropEnded();
    bool hasNew = false;
    for (const QV_Leagues::League& league : m_source.leagues.All()) {
        const EventPtr known = GetEventWRTLeagueID(league->id);
        const auto refused = m_refused.find(league->id);
        if (refused != m_refused.end() && refused->second == league->revision) continue;
        hasNew |= known ? known->IsOutdated() && Describe(*known, league) : AddEvent(league) != nullptr;
    }
    if (hasNew) {
        std::ranges::stable_sort(m_events, {}, [](const EventPtr& event) { return event->minCR; });
        OnEventsAdded(); // the new events may include quests, which update themselves now
    }
    for (const EventPtr& event : m_events) {
        if (!event->bIsSelected) continue;
        if (!event->Rewarded() && !AllianceEvents::IsAllianceEvent(*event))
            if (const auto late = event->PayReached(); !IsShownAtOnce(event->mode)) ShowPaidRewards(*event, late);
        if (event->Status() == QV_LeagueStatus::Completed && !event->Rewarded()) EventPlaces::Pay(*event, m_source);
        if (event->Status() == QV_LeagueStatus::Started && event->Rewarded()) EventPlaces::Reopen(*event);
    }
    const bool hasUnpaid =
        std::ranges::any_of(m_events, [](const EventPtr& event) { return event->unpaid.has_value(); });
    if (hasUnpaid && IsAtHome() && !m_leftNodes.IsRunning())
        m_leftNodes = GameManager::m_instance->StartRoutine(PayLeftNodes());
}

EventManager::EventPtr EventManager::AddEvent(const QV_Leagues::League& league)
{
    if (league->leaderboardConfigs.empty() || !league->bIsEligible) return nullptr;
    auto event = std::make_shared<EventData>();
    if (IsExcluded(league->id) || !Describe(*event, league)) return nullptr;
    LoadExistingEventData(*event);
    m_events.push_back(event);
    if (IsEventOnMap(event->mode) && event->bIsSelected && event->Status() == QV_LeagueStatus::Started &&
        PlayerData::Current().m_teamSystem->GetTeam(event->mode)->m_id == league->id)
        EventBeingPlayed(event->mode) = event;
    return event;
}

/// Tells how many points the player needs for the leaderboard: a league may ask for fewer than when the player joined.
static void RequireScore(LeagueSource& source, const EventData& event)
{
    if (event.bIsSelected && source.IsLeaguePlayed(event.league->id))
        source.Join(event.league->id, event.MinScoreForLB());
}

/// Reads the league into the event. Returns false if it can't be read; the event is then unchanged.
bool EventManager::Describe(EventData& event, const QV_Leagues::League& league)
{
    m_refused.erase(league->id);
    const Result<void> read = event.CopyFrom(league);
    if (read) {
        RequireScore(m_source, event);
        return true;
    }
    GameLog::Error("No event can be made of the league " + league->id + ": " + read.Error());
    m_refused[league->id] = league->revision;
    return false;
}

void EventManager::LoadExistingEventData(EventData& event) const
{
    event.bIsSelected = m_source.IsLeaguePlayed(event.league->id);
    event.bIsNew = !event.bIsSelected;
    if (const EventSpecificData* played = PlayedEvents().GetEventSpecificData(event.league->id);
        played && !played->m_SegId.empty())
        m_source.SetGroup(event.league->id, played->m_SegId);
    if (const Json record = CachedRecord(event.league->id); record.IsObject()) event.LoadProgress(record);
    RequireScore(m_source, event);
}

/// The player's saved record in the league; null if there is none, or if it can't be read. Records of two devices
/// aren't compared one by one, since the player continues with one device's save as a whole (TwoSaves).
Json EventManager::CachedRecord(const std::string& league) const
{
    const auto cached = m_cachedData.find(league);
    if (cached == m_cachedData.end()) return {};
    const size_t mode = cached->second.find('~'), time = cached->second.find('~', mode + 1);
    if (mode == std::string::npos || time == std::string::npos) return {};
    Result<Json> record = Json::ParseObject(std::string_view(cached->second).substr(time + 1));
    if (record) return std::move(*record);
    GameLog::Error("What the player did in the league " + league + " can't be read: " + record.Error());
    return {};
}

/// Saves the group, so that the player stays in it after a start without a network.
void EventManager::RememberGroup(const QV_LeagueGroup& group, const QV_Leagues::League& league) const
{
    const EventPtr event = GetEventWRTLeagueID(league->id);
    if (!event || event->Status() != QV_LeagueStatus::Started) return;
    EventSpecificData& played = PlayedEvents().Of(*league, event->mode);
    played.m_group = event->group;
    played.m_SegId = group.id;
    played.m_days = static_cast<float>(QV_AsyncMultiplayer::Instance()->player->profileScores->days);
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

// --- Finding events

const EventManager::EventPtr& EventManager::CurrentEvent() const
{
    const eGameMode mode = GameManager::Mode();
    return IsEventOnMap(mode) && EventBeingPlayed(mode) ? EventBeingPlayed(mode) : m_currentEvent;
}

bool EventManager::IsProgressKept(const std::string& league) const
{
    return m_cachedData.contains(league) || GetEventWRTLeagueID(league);
}

template <class Is> static EventManager::EventPtr FirstOf(const EventManager::Events& events, Is is)
{
    const auto found = std::ranges::find_if(events, [&](const auto& event) { return is(*event); });
    return found == events.end() ? nullptr : *found;
}

EventManager::EventPtr EventManager::GetEventWRTLeagueID(const std::string& league) const
{
    return FirstOf(m_events, [&](const EventData& event) { return event.league->id == league; });
}

bool EventManager::IsRunning(const std::string& league) const
{
    const EventPtr event = GetEventWRTLeagueID(league);
    return event && event->Status() == QV_LeagueStatus::Started;
}

EventManager::EventPtr EventManager::GetEventWRTEventTag(const std::string& tag) const
{
    if (tag.empty()) return nullptr;
    const auto isCalledSo = [&](const EventData& event) {
        return event.eventTag == tag && event.mode != eGameMode::QUEST;
    };
    const auto runs = [&](const EventData& event) {
        return isCalledSo(event) && event.Status() == QV_LeagueStatus::Started;
    };
    const EventPtr running = FirstOf(m_events, runs);
    return running ? running : FirstOf(m_events, isCalledSo);
}
/// At rest: nothing calls this yet
EventManager::EventPtr EventManager::GetEventWRTLeaderboardID(const std::string& leaderboard) const
{
    return FirstOf(m_events, [&](const EventData& event) { return event.league->GetLeaderboard(leaderboard); });
}

std::function<ptrdiff_t(const EventData&)> EventManager::OrderOf(const std::string& list)
{
    return [ids = SplitIds(PluginsManager::GetVariableValue(list + "_ORDER"))](const EventData& event) {
        return std::ranges::find(ids, event.league->id) - ids.begin();
    };
}

EventManager::Events EventManager::GetEvents(eGameMode mode, QV_LeagueStatus status, bool bSelectedOnly) const
{
    Events events;
    for (const EventPtr& event : m_events)
        if (event->mode == mode && event->IsLeagueEligible() && (!bSelectedOnly || event->bIsSelected) &&
            (status == QV_LeagueStatus::None || event->Status() == status))
            events.push_back(event);
    const int64_t now = GameManager::TimeInSeconds();
    std::ranges::stable_sort(events, {}, [now](const EventPtr& event) {
        return std::pair(-event->priority, event->league->TimeRemaining(now));
    });
    std::ranges::stable_sort(events, {}, [place = OrderOf(EnumText(mode))](const EventPtr& it) { return place(*it); });
    return events;
}

// --- Taking part

EventManager::EventPtr& EventManager::EventBeingPlayed(eGameMode mode)
{
    GameManager& game = *GameManager::m_instance;
    return mode == eGameMode::CAMPAIGN_EVENT   ? game.m_CampaignEvent
           : mode == eGameMode::ALLIANCE_EVENT ? game.m_AllianceEvent
           : mode == eGameMode::ROAD_TO_GLORY  ? game.m_RTGEvent
                                               : game.m_PvEEvent;
}

static bool RunsBesideOthers(eGameMode mode)
{
    using enum eGameMode;
    return mode == QUEST || mode == PVP_SEASONS || mode == ALLIANCE_SEASONS || mode == ALLIANCE_WAR ||
           mode == ALLIANCE_WAR_SEASONS;
}

bool EventManager::SelectEvent(const EventPtr& event, const std::string& group)
{
    const bool canEnter = event && event->Status() == QV_LeagueStatus::Started;
    // the least number of points for the leaderboard; if it depends on the player, it is fixed now
    const double lowest = canEnter ? event->GetConfigMinScoreLB() : 0.0;
    if (!canEnter || !m_source.Join(event->league->id, lowest)) {
        m_currentEvent = nullptr;
        return false;
    }
    if (!event->bIsSelected) {
        event->Begin(lowest);
        if (lowest == 0.0) Reports::Record("SubmitZero", {{"event", *event}});
    }
    // At rest: events in which players choose one of several sides, whose points are compared. No event has sides.
    if (!group.empty()) event->selectedGroup = group;
    event->ChooseGroup();
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    if (RunsBesideOthers(event->mode)) return true;
    if (const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event)) {
        way->TakeTeamFromLastEvent();
        EventBeingPlayed(event->mode) = event;
    }
    m_currentEvent = event;
    OnEventSelected(event);
    return true;
}

/// Returns the leaderboard that counts the player's points. In events for alliances, that is the leaderboard of
/// members.
static std::string BoardOfPoints(const EventData& event)
{
    if (!AllianceEvents::IsAllianceEvent(event))
        return event.progress_lb_id.empty() ? event.ranked_lb_id : event.progress_lb_id;
    const auto& boards = event.league->leaderboardConfigs;
    const auto members = std::ranges::find_if(boards, &QV_LeaderboardConfig::IsClanUserBased);
    return members == boards.end() ? std::string() : members->id;
}

bool EventManager::SubmitScore(EventData& event, double points, std::optional<double> withoutBoosts)
{
    const double judged = withoutBoosts.value_or(points);
    if (event.ValidateDeltaScore(judged) != judged) {
        Reports::Record("ScoreSubmitMaxDelta", {{"event", event}, {"points", points}});
        return false;
    }
    const std::string &league = event.league->id, board = BoardOfPoints(event);
    const std::optional<double> total = m_source.AddScore(league, board, points);
    if (!total) return false;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    // events for alliances need the points of the whole alliance for their progress, and get them from the servers
    if (AllianceEvents::IsAllianceEvent(event)) return true;
    const QV_GameScores* scores = m_source.FetchScores(league, board, GameManager::TimeInSeconds());
    event.UpdateProgress(scores && scores->you ? static_cast<double>(scores->you->rank) : -1.0, *total);
    return true;
}

void EventManager::OnProgressLimitCrossed(EventData& event, const std::vector<RwdData>& reached, int last) const
{
    if (AllianceEvents::IsAllianceEvent(event)) return; // in events for alliances, other code pays all members
    RewardLedger& ledger = RewardLedger::Current();
    std::vector<RwdData> paid;
    for (const RwdData& reward : reached) {
        const auto mine = std::ranges::find(event.progressRewards, reward.name, &RwdData::name);
        if (mine == event.progressRewards.end() || mine->rewards.empty()) continue;
        if (!ledger.PayOnce(mine->key, mine->rewards, "REWARD_" + EnumText(event.mode))) continue;
        paid.push_back(*mine);
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER | eSave::EXISTING_EVENT_DATA);
        Reports::Record("OnMilestonePaid", {{"event", event},
                                            {"number", mine - event.progressRewards.begin() + 1},
                                            {"count", event.progressRewards.size()},
                                            {"rewards", mine->rewards}});
    }
    for (int i = 0; i < last; ++i) // if the player's earlier points were lost, the rewards for them still count as paid
        if (const RwdData& earlier = event.progressRewards[static_cast<size_t>(i)]; !earlier.DependsOnTarget())
            ledger.MarkAsPaid(earlier.key);
    if (IsShownAtOnce(event.mode)) ShowPaidRewards(event, paid);
}

// --- Saves

/// How many hours an event's record is kept after its end. Members of an alliance have longer to claim its rewards.
static int HoursKept(const EventData& event)
{
    if (AllianceEvents::IsAllianceEvent(event))
        return GameVariables::Instance().m_allianceData.m_ClanRewardExpiryTimeInMin / 60 + 1;
    if (event.mode == eGameMode::PVP_EVENT || event.mode == eGameMode::QUEST)
        return PluginsManager::GetVariableValue<int>("FINISHED_PVP_EVENT_DISPLAY_DURATION_HRS");
    if (event.mode == eGameMode::VEXHOLD)
        return PluginsManager::GetVariableValue<int>("FINISHED_VH_EVENT_DISPLAY_DURATION_HRS");
    return 1;
}

void EventManager::CacheData(EventData& event)
{
    const std::string record = event.GetSaveProgressData().Write();
    const std::string& league = event.league->id;
    m_cachedData[league] = Text::Format("{0}~{1}~", static_cast<int>(event.mode), event.SaveTimestamp) + record;
    m_expireCachedData[league] = event.league->endTimeStamp + int64_t{3600} * std::max(HoursKept(event), 1);
}

Json EventManager::Pack()
{
    for (const EventPtr& event : m_events)
        if (event->bIsSelected) CacheData(*event);
    Json saved = Json::Object();
    for (const auto& [league, record] : m_cachedData) saved.Set(league, record);
    return saved;
}

bool EventManager::Load(const Json& saved)
{
    m_cachedData.clear();
    for (const auto& [league, record] : saved.AllMembers()) m_cachedData[league] = record.Text();
    return saved.IsObject();
}

Json EventManager::PackExpiry() const
{
    Json saved = Json::Object();
    for (const auto& [league, time] : m_expireCachedData) saved.Set(league, time);
    return saved;
}

bool EventManager::LoadExpiry(const Json& saved)
{
    m_expireCachedData.clear();
    for (const auto& [league, time] : saved.AllMembers()) m_expireCachedData[league] = time.Int64();
    return saved.IsObject();
}

/// Whether the game still waits until the server tells the player's place in a league that is over. Usually, it does so
/// for 30 days after the end. If the player has already come for the prize and is only kept from it by the missing
/// place, it waits for a year.
bool EventManager::AwaitsPlace(const std::string& league, int64_t expiry, int64_t now) const
{
    constexpr int64_t year = int64_t{365} * 24 * 3600;
    // null if the server doesn't list the league yet, or no longer does
    const EventPtr event = GetEventWRTLeagueID(league);
    const Json record = event ? Json() : CachedRecord(league);
    const bool isPaid = event ? event->Rewarded() : record["rewarded"].Int() == 1;
    const bool hasAsked = event ? event->awaitsPlace : record["awaitsPlace"].Int() == 1;
    return !isPaid && now < expiry + (hasAsked ? year : LeagueSource::kept);
}

void EventManager::ClearCachedExpiredEventSaveData(int64_t before)
{
    std::set<std::string> awaited;
    for (const auto& [league, expiry] : m_expireCachedData)
        if (AwaitsPlace(league, expiry, before)) awaited.insert(league);
    m_source.ForgetOldLeagues(before, awaited);
    const size_t forgotten = std::erase_if(m_expireCachedData, [&](const auto& expiry) {
        const EventPtr event = GetEventWRTLeagueID(expiry.first);
        const bool isOver = expiry.second < before && (!event || event->Status() == QV_LeagueStatus::Completed) &&
                            !awaited.contains(expiry.first);
        if (isOver) {
            m_cachedData.erase(expiry.first);
            RewardLedger::Current().Forget(expiry.first + "/");
            m_source.Leave(expiry.first);
            if (event) event->bIsSelected = false;
        }
        return isOver;
    });
    if (forgotten > 0) PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

#include "modes/events/EventData.h"

#include "core/data/SavedObject.h"
#include "engine/data/JsonRecords.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/tables/Gacha.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventReader.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/events/PvEProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/profile/ProfileScores.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>

/// The player's profile, with the best man and the best woman of the player's roster. Conditions of groups may ask for
/// these two, since most fights admit either men or women.
static Json ProfileFor(const ModeData& rules)
{
    const PlayerData& player = PlayerData::Current();
    Json profile = ToJson(ProfileScores::Of(player));
    for (const auto& [key, isMale] : {std::pair("man", true), {"woman", false}}) {
        const auto all = player.GetTopCharactersByGender(isMale, static_cast<int>(player.m_ownedCharacters.size()));
        const auto best =
            std::ranges::find_if(all, [&](const auto& owned) { return rules.GetEligible(*owned->m_character); });
        profile.Set(key, best == all.end() ? 0.0 : static_cast<double>((*best)->m_character->m_CharRating));
    }
    return profile;
}

// --- The league's description

Result<void> EventData::CopyFrom(std::shared_ptr<QV_League> described)
{
    EventDefinition next;
    if (Result<void> read = next.Read(*described); !read) return read;
    next.ChooseMission(group);
    // keeps the points that the player needs to appear on the leaderboard: they were fixed when the player joined
    if (bIsSelected && !next.minScoreConfigs.empty()) next.minScoreForLB = minScoreForLB;
    StayOnOldMap(next);
    static_cast<EventDefinition&>(*this) = std::move(next);
    league = std::move(described);
    m_revision = league->revision;
    ChooseRewards();
    RefreshProgress();
    return {};
}

bool EventData::IsOnItsMap() const { return m_PvEMode && m_PvEMode->m_currentDifficultyIndex >= 0; }

bool EventData::IsOutdated() const { return m_revision != league->revision || (m_keepsMission && !IsOnItsMap()); }

/// Removes the map's object, but keeps the player's progress as text. The next request for the map creates a new object
/// from that text.
void EventData::RemoveOldMap()
{
    if (m_PvEMode) savedProgression = m_PvEMode->Pack();
    m_PvEMode = nullptr;
}

void EventData::StayOnOldMap(EventDefinition& next)
{
    const bool isOther = m_PvEMode && next.missionData != missionData;
    m_keepsMission = isOther && IsOnItsMap();
    if (m_keepsMission) {
        for (auto member : {&EventDefinition::missionData, &EventDefinition::nodeLinkData,
                            &EventDefinition::nodeInfluenceData, &EventDefinition::mlSwitchesData})
            next.*member = this->*member;
    } else if (isOther) {
        RemoveOldMap();
    }
}

/// Leaves out rewards for other groups than the player's.
static std::vector<RwdData> Choose(std::vector<RwdData> all, const std::string& keys, const std::string* group)
{
    for (RwdData& entry : all) {
        entry.key = keys + entry.name;
        if (group) std::erase_if(entry.rewards, [&](const RewardItem& item) { return item.m_group != *group; });
    }
    if (group) std::erase_if(all, [](const RwdData& entry) { return entry.rewards.empty(); });
    return all;
}

void EventData::ChooseRewards()
{
    const std::string* of = groupConfigs.empty() || group.empty() ? nullptr : &group;
    for (const auto& [list, key] : {std::pair(&EventRewardLists::rankRewards, "rank/"),
                                    {&EventRewardLists::allianceRewards, "alliance/"},
                                    {&EventRewardLists::progressRewards, "points/"},
                                    {&EventRewardLists::generalRewards, "general/"},
                                    {&EventRewardLists::fightRewards, "fight/"}})
        this->*list = Choose(allRewards.*list, KeyOf(key), of);
    if (!m_isTeamSelect) return;
    const PlayerTeamSystem& shows = PlayerTeamSystem::Current();
    if (shows.GetMySelectedShowType() != eShowType::NONE)
        std::ranges::fill(modeData.entry.showTypeList, shows.GetMySelectedShowType());
    const GachaType forNobody = mode == eGameMode::QUEST ? GachaType::COLLECTION_TORVEL : Gacha::GetGachaType(mode);
    for (auto list :
         {&EventRewardLists::rankRewards, &EventRewardLists::allianceRewards, &EventRewardLists::progressRewards})
        for (RwdData& entry : this->*list) shows.OverrideGachaShards(entry.rewards, forNobody);
}

void EventData::UpdateForShow()
{
    if (!m_isTeamSelect) return;
    ChooseRewards();
    if (m_PvEMode) m_PvEMode->UpdateForShow();
}

bool EventData::CanShow() const
{
    return league && Status() != QV_LeagueStatus::Completed &&
           (league->IsEndless || league->TimeRemaining(GameManager::TimeInSeconds()) > 0);
}

bool EventData::IsPlayerLevelEligible() const
{
    return PlayerData::Current().m_XpLevels.GetCurrentXpLevel() >= modeData.unlockLevel;
}

bool EventData::IsOpenToPlayer() const
{
    const bool isSwitchedOff = mode == eGameMode::CAMPAIGN_EVENT && !RemoteSwitches::Get().EnableCampaignEvent;
    return !isSwitchedOff && IsPlayerLevelEligible() && modeData.HasVipAccess() && PvEProgressionData::HasMap(*this);
}

bool EventData::AwaitsPlayer() const
{
    // a quest begins without the player joining it, so it always counts as new
    const bool isNew = !bIsSelected || mode == eGameMode::QUEST;
    return isNew && Status() == QV_LeagueStatus::Started && IsOpenToPlayer() && modeData.IsShown() &&
           modeData.CanEnter();
}

const QV_LeaderboardConfig* EventData::GetLeaderboardWith_lb_tag(const std::string& tag) const
{
    if (!league || tag.empty()) return nullptr;
    const auto found = std::ranges::find(league->leaderboardConfigs, tag, &QV_LeaderboardConfig::description);
    return found == league->leaderboardConfigs.end() ? nullptr : &*found;
}

bool EventData::IsRewardEligible(const std::string& leaderboard) const
{
    if (leaderboard.empty()) return false;
    const std::pair<std::string_view, const std::string*> lists[] = {{"rankRewards", &ranked_lb_id},
                                                                     {"allianceRewards", &alliance_lb_id},
                                                                     {"fightRewards", &fight_lb_id},
                                                                     {"generalRewards", &general_lb_id},
                                                                     {"progressRewards", &progress_lb_id}};
    const auto gate = std::ranges::find_if(rewardEligibility, [&](const RewardEligibilityData& each) {
        return std::ranges::any_of(
            lists, [&](const auto& list) { return list.first == each.rewards && *list.second == leaderboard; });
    });
    if (gate == rewardEligibility.end() || gate->conditions.empty()) return true;
    EventStanding standing;
    const QV_LeaderboardConfig* board = GetLeaderboardWith_lb_tag(gate->lb_tag);
    if (board && board->gameScores && board->gameScores->you && board->gameScores->you->DidPlayed()) {
        const QV_GameScore& you = *board->gameScores->you;
        standing = {
            .rank = static_cast<double>(you.rank), .score = you.score, .totalEntries = board->gameScores->totalEntries};
    }
    standing.targets = &reachedTargets;
    return RwdCondition::AreMet(gate->conditions, standing);
}

const RwdData* EventData::GetReward(const std::vector<RwdData>& rewards, const EventStanding& player) const
{
    const RwdData* earned = FindEarnedReward(rewards, player);
    return earned && !earned->bRewarded() ? earned : nullptr;
}

const RwdData* EventData::FindEarnedReward(const std::vector<RwdData>& rewards, EventStanding player) const
{
    player.targets = &reachedTargets;
    for (const auto isKind :
         {&RwdCondition::IsTopRanking, &RwdCondition::IsTopPercent, &RwdCondition::IsScoreRanking}) {
        const auto earned = std::ranges::find_if(
            rewards, [&](const RwdData& reward) { return (reward.First().*isKind)() && reward.IsEligible(player); });
        if (earned != rewards.end()) return &*earned;
    }
    return nullptr;
}

/// The number of the fight that a reward is for: "fight;==;3" names the third. A reward without such a condition
/// belongs to the fight at its own place in the list.
static int FightOf(const std::vector<RwdData>& rewards, size_t place)
{
    const RwdCondition& first = rewards[place].First();
    return first.field == "fight" ? static_cast<int>(first.limit) - 1 : static_cast<int>(place);
}

const RwdData* EventData::GetFightReward(int fight) const
{
    for (size_t i = 0; i < fightRewards.size(); ++i)
        if (FightOf(fightRewards, i) == fight) return &fightRewards[i];
    return nullptr;
}

int EventData::GetFightOf(const std::string& target) const
{
    for (size_t i = 0; i < fightRewards.size(); ++i)
        if (fightRewards[i].First().coop_id == target) return FightOf(fightRewards, i);
    return -1;
}

void EventData::Begin(double lowestScore)
{
    bIsSelected = true;
    bIsNew = false;
    if (!minScoreConfigs.empty()) minScoreForLB = lowestScore;
    if (score < 0.0) score = prevScore = 0.0;
    SetReachedReward(progressRewardIndex);
}

// --- Points

double EventData::GetConfigMinScoreLB() const
{
    const MinScoresConfig* mine =
        minScoreConfigs.empty() ? nullptr : FindBracket(minScoreConfigs, ProfileFor(modeData));
    return mine ? mine->minScoreForLB : minScoreForLB;
}
double EventData::MinScoreForLB() const { return bIsSelected ? minScoreForLB : GetConfigMinScoreLB(); }

double EventData::Score() const { return localScore > 0.0 && localScore < MinScoreForLB() ? localScore : score; }

double EventData::ValidateDeltaScore(double delta) const
{
    const bool isChecked =
        mode == eGameMode::VEXHOLD || PluginsManager::GetVariableValue("EVT_DELTA_SCORE_CHECK_ACTIVE") == "1";
    return isChecked && maxDeltaScore > 0.0 && maxDeltaScore < delta ? 0.0 : delta;
}

int EventData::GetLimit(double atRank, double atScore) const
{
    const EventStanding standing{.rank = atRank, .score = atScore, .targets = &reachedTargets};
    for (int i = static_cast<int>(progressRewards.size()) - 1; i >= 0; --i)
        if (const RwdData& reward = progressRewards[static_cast<size_t>(i)];
            !reward.DependsOnTarget() && reward.IsEligible(standing))
            return i;
    return -1;
}

void EventData::ReachTargets(const std::map<std::string, bool>& known)
{
    reachedTargets = known;
    std::vector<RwdData> due;
    std::ranges::copy_if(progressRewards, std::back_inserter(due), [this](const RwdData& reward) {
        return reward.DependsOnTarget() && !reward.bRewarded() && reward.IsEligible({.targets = &reachedTargets});
    });
    if (!due.empty()) OnProgressLimitCrossed(*this, due, progressRewardIndex);
}

std::vector<RwdData> EventData::PayReached()
{
    const int reached = score > 0.0 ? GetLimit(rank, score) : -1;
    std::vector<RwdData> due;
    std::copy_if(progressRewards.begin(), progressRewards.begin() + (reached + 1), std::back_inserter(due),
                 [](const RwdData& reward) {
                     return !reward.bRewarded() && !reward.DependsOnTarget() && !reward.rewards.empty();
                 });
    if (due.empty()) return {};
    SetReachedReward(std::max(reached, progressRewardIndex));
    OnProgressLimitCrossed(*this, due, reached);
    return due;
}

bool EventData::UpdateProgress(double you_rank, double you_score)
{
    const bool isOtherScore = you_score != -1.0 && you_score != score;
    const bool isOtherRank = mode == eGameMode::ALLIANCE_SEASONS && you_rank != -1.0 && you_rank != rank;
    if (!CountsPoints() || (!isOtherScore && !isOtherRank)) return false;

    const int before = GetLimit(rank, score);
    const int reached = GetLimit(you_rank, you_score);
    const bool hasRisen = score < you_score || rank != you_rank;
    prevScore = score;
    prevRank = rank;
    score = you_score;
    rank = you_rank;
    const double lowest = MinScoreForLB();
    if (lowest <= 0.0 || score >= lowest)
        localScore = -1.0;
    else if (score > 0.0)
        localScore = score;
    SetReachedReward(reached);
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);

    std::vector<RwdData> crossed;
    // Finds the rewards that the player has reached since the last score. If the last score is unknown, this device has
    // probably lost it, and has paid the lower rewards before: then only the highest one is paid.
    if (hasRisen && reached > before)
        crossed.assign(progressRewards.begin() + (prevScore < 0.0 ? reached : before + 1),
                       progressRewards.begin() + reached + 1);
    std::erase_if(crossed, &RwdData::DependsOnTarget);
    if (!crossed.empty()) OnProgressLimitCrossed(*this, crossed, reached);
    if (isOtherScore && score != 0.0 && Status() == QV_LeagueStatus::Started)
        OnProgressScoreSubmittedEvent(*this, score - prevScore, score, progress_lb_id);
    return true;
}

void EventData::SetReachedReward(int reward)
{
    progressRewardIndex = reward;
    currentRewardIndex = std::min(static_cast<int>(progressRewards.size()) - 1, reward + 1);
    RefreshProgress();
}

void EventData::RefreshProgress()
{
    progress = 0.0f;
    if (ScoreMax() <= 0.0 || progressRewards.front().Limit() < 0.0) return;
    progress = static_cast<float>(std::min(score / ScoreMax(), 1.0));
}

// --- Paid rewards

static constexpr const char* endOfEvent = "end";

bool EventData::Rewarded() const { return RewardLedger::Current().IsPaid(KeyOf(endOfEvent)); }

void EventData::SetRewarded(bool isPaid)
{
    RewardLedger& ledger = RewardLedger::Current();
    isPaid ? ledger.MarkAsPaid(KeyOf(endOfEvent)) : ledger.Forget(KeyOf(endOfEvent));
}

std::map<std::string, std::string> EventData::PaidPlaces() const
{
    return RewardLedger::Current().PaidUnder(KeyOfPlace(""));
}

// --- Groups

std::string EventData::GetGroupForEvent() const
{
    const GroupConfig* mine = groupConfigs.empty() ? nullptr : FindBracket(groupConfigs, ProfileFor(modeData));
    return mine ? mine->group_id : std::string();
}

void EventData::SetGroup(const std::string& of)
{
    if (of.empty()) return;
    group = of;
    ChooseRewards();
    RefreshProgress();
    const std::string before = missionData;
    ChooseMission(group);
    if (missionData != before) RemoveOldMap();
}

void EventData::ChooseGroup()
{
    const auto way = GroupFollowsPlayer ? PvEProgressionData::Of(shared_from_this()) : nullptr;
    if (way ? !way->IsUnderWay() : group.empty()) SetGroup(GetGroupForEvent());
}

// --- Saves

static const char* ProgressionKey(eGameMode mode)
{
    return mode == eGameMode::CAMPAIGN_EVENT         ? "campaign_progression"
           : mode == eGameMode::ALLIANCE_WAR_SEASONS ? "alliance_war_season"
                                                     : "progression";
}

// this value in a save means that paid prizes are noted in the RewardLedger, not in the event's record
static constexpr const char* paidInLedger = "ledger";

Json EventData::GetSaveProgressData()
{
    SaveTimestamp = GameManager::TimeInSeconds();
    Json saved = Json::Object();
    saved.Set("timestamp", SaveTimestamp);
    saved.Set("rewarded", Rewarded() ? 1 : 0);
    saved.Set(paidInLedger, 1);
    if (awaitsPlace) saved.Set("awaitsPlace", 1);
    if (toldPlace > 0) saved.Set("place", toldPlace);
    saved.Set("score", score);
    saved.Set("localScore", localScore);
    saved.Set("rank", rank);
    saved.Set("index", progressRewardIndex);
    saved.Set("paid", IsPaidOnce ? 1 : 0);
    saved.Set("ClearedScore", ClearedScore ? 1 : 0);
    saved.Set("MinScoreForLB", MinScoreForLB());
    if (!selectedGroup.empty()) saved.Set("selectedGroup", selectedGroup);
    if (!group.empty()) saved.Set("group", group);
    if (!clanId.empty()) saved.Set("clan_id", clanId);
    if (unpaid) {
        Json& node = saved.Set("unpaid", Json::Object());
        node.Set("fight", unpaid->fight);
        node.Set("leadsOn", unpaid->leadsOn ? 1 : 0);
    }
    if (promise) {
        Json& drawn = saved.Set("promise", Json::Object());
        drawn.Set("seed", promise->seed);
        drawn.Set("level", promise->level);
    }
    if (m_PvEMode) savedProgression = m_PvEMode->Pack();
    if (m_VexholdProgressionData) savedProgression = m_VexholdProgressionData->Pack();
    if (!savedProgression.empty()) saved.Set(ProgressionKey(mode), savedProgression);
    for (const auto& [key, value] : m_laterFields.AllMembers())
        if (!saved.Has(key)) saved.Set(key, value);
    return saved;
}

/// Reads a number that may be saved as a text.
static double NumberIn(const SavedObject& saved, const char* key, double otherwise)
{
    const Json* value = saved.Find(key);
    return value ? Utility::ParseStrToDouble(EventReader::TextOf(*value), otherwise) : otherwise;
}

void EventData::LoadProgress(const Json& record)
{
    const SavedObject saved(record);
    bIsPlayed = true;
    Load(saved);
    m_laterFields = saved.Unread();
}

void EventData::Load(const SavedObject& saved)
{
    const auto isOn = [&](const char* key, bool otherwise) {
        return NumberIn(saved, key, otherwise ? 1.0 : 0.0) == 1.0;
    };
    awaitsPlace = isOn("awaitsPlace", awaitsPlace);
    toldPlace = saved["place"].Int64();
    IsPaidOnce = isOn("paid", IsPaidOnce);
    if (const Json& node = saved["unpaid"]; node.IsObject()) unpaid = {node["fight"].Int(), node["leadsOn"].Int() == 1};
    if (const Json& drawn = saved["promise"]; drawn.IsObject()) promise = {drawn["seed"].Int64(), drawn["level"].Int()};
    ClearedScore = isOn("ClearedScore", ClearedScore);
    if (!minScoreConfigs.empty()) minScoreForLB = NumberIn(saved, "MinScoreForLB", minScoreForLB);
    selectedGroup = saved["selectedGroup"].Text();
    clanId = saved["clan_id"].Text();
    savedProgression = saved[ProgressionKey(mode)].Text();
    SetGroup(saved["group"].Text());
    if (!CountsPoints()) return CopyPaidPrizes(saved);
    SaveTimestamp = Json(NumberIn(saved, "timestamp", 0.0)).Int64();
    score = prevScore = NumberIn(saved, "score", -1.0);
    localScore = NumberIn(saved, "localScore", -1.0);
    rank = prevRank = NumberIn(saved, "rank", -1.0);
    const int reached = Json(NumberIn(saved, "index", -1.0)).Int();
    const bool isKnown = reached >= 0 && reached < static_cast<int>(progressRewards.size());
    SetReachedReward(isKnown ? reached : GetLimit(rank, score));
    CopyPaidPrizes(saved);
    // A prize may have been paid for fewer points than the event's table asks for now. It still counts as reached, so
    // that the player gets no second message about it.
    for (int i = progressRewardIndex + 1; i < static_cast<int>(progressRewards.size()); ++i)
        if (const RwdData& reward = progressRewards[static_cast<size_t>(i)];
            reward.bRewarded() && !reward.DependsOnTarget())
            SetReachedReward(i);
}

/// Carries over what older saves say about paid prizes. Before the RewardLedger existed, each event's record listed
/// them by name, and earlier by the texts of their conditions. The oldest records only say how far the player had come;
/// everything up to there was paid.
void EventData::CopyPaidPrizes(const SavedObject& olderRecord)
{
    RewardLedger& ledger = RewardLedger::Current();
    if (olderRecord.Has(paidInLedger) && !ledger.IsLost()) return;
    if (NumberIn(olderRecord, "rewarded", 0.0) == 1.0) SetRewarded(true);
    for (const auto& [message, prize] : olderRecord["paidPlaces"].AllMembers())
        ledger.MarkAsPaid(KeyOfPlace(message), prize.Text());
    for (const auto& [key, list] : {std::pair("paidRewards", &progressRewards), {"paidFights", &fightRewards}})
        for (const Json& paid : olderRecord[key].AllItems())
            for (const RwdData& reward : *list)
                if (reward.IsCalled(paid.Text())) ledger.MarkAsPaid(reward.key);
    const bool hasNames = std::ranges::any_of(olderRecord["paidRewards"].AllItems(),
                                              [](const Json& paid) { return !Text::Contains(paid.Text(), ";"); });
    for (int i = 0; i <= progressRewardIndex && !hasNames && !AllianceEvents::IsAllianceEvent(*this); ++i)
        ledger.MarkAsPaid(progressRewards[static_cast<size_t>(i)].key);
}

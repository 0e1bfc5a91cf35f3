#include "modes/events/EventDefinition.h"

#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "modes/events/EventReader.h"
#include "modes/versus/VexholdProgressionData.h"

#include <algorithm>
#include <map>

namespace {

/// A kind of reward: the key of its list in the league's data, and the leaderboard that decides who gets it.
struct RewardKind
{
    const char* oldKey; // the list's key in descriptions of older leagues
    const char* key;
    std::vector<RwdData> EventRewardLists::* list;
    std::string EventDefinition::* tag;
    std::string EventDefinition::* leaderboard;
};
constexpr RewardKind rewardKinds[] = {
    {"milestone", "rankRewards", &EventRewardLists::rankRewards, &EventDefinition::ranked_lb_tag,
     &EventDefinition::ranked_lb_id},
    {"alliance", "allianceRewards", &EventRewardLists::allianceRewards, &EventDefinition::alliance_lb_tag,
     &EventDefinition::alliance_lb_id},
    {"progress", "progressRewards", &EventRewardLists::progressRewards, &EventDefinition::progress_lb_tag,
     &EventDefinition::progress_lb_id},
    {"general", "generalRewards", &EventRewardLists::generalRewards, &EventDefinition::general_lb_tag,
     &EventDefinition::general_lb_id},
    {"fightRewards", "fightRewards", &EventRewardLists::fightRewards, &EventDefinition::fight_lb_tag,
     &EventDefinition::fight_lb_id},
};

}

std::optional<RewardEligibilityData> RewardEligibilityData::Read(const Json& gate)
{
    RewardEligibilityData data{
        .rewards = Text::Trim(gate["rewards"].Text()), .lb_tag = Text::Trim(gate["lb_tag"].Text()), .conditions = {}};
    std::optional<std::vector<RwdCondition>> conditions = RwdCondition::ParseList(gate["cond"].Text());
    if (!conditions) return std::nullopt;
    data.conditions = std::move(*conditions);
    return data;
}

std::optional<CooperativeTargetData> CooperativeTargetData::Read(const Json& target)
{
    CooperativeTargetData data{.id = Text::Trim(EventReader::TextOf(target["id"])), .condition = {}};
    const std::string condition = Text::Trim(target["cond"].Text());
    if (condition.size() < 2) return data;
    const std::optional<RwdCondition> read = RwdCondition::Parse(condition);
    if (!read) return std::nullopt;
    data.condition = *read;
    return data;
}

/// Whether the event has a leaderboard that brings rewards. At rest: a list that marks such events.
bool EventDefinition::HasLBRewards() const
{
    return std::ranges::any_of(rewardKinds, [this](const RewardKind& kind) {
        return !(this->*kind.leaderboard).empty() && !(allRewards.*kind.list).empty();
    });
}

Result<void> EventDefinition::Read(const QV_League& league)
{
    if (league.customConfigs.empty()) return {};
    if (Result<void> read = ReadSettings(league.customConfigs.front()); !read) return read;
    for (const Json& rewards : league.rewardConfigs)
        if (Result<void> read = ReadRewards(rewards); !read) return read;
    FindLeaderboards(league);
    return {};
}

void EventDefinition::ChooseMission(const std::string& group)
{
    for (const MissionDataSet& mission : missionDataCollection)
        // if several entries name the group, the last one counts
        if (!group.empty() && mission.group == group) missionData = mission.missionData;
}

Result<void> EventDefinition::ReadSettings(const Json& data)
{
    EventReader read(data);
    ReadMode(read);
    if (const Json* value = read.Find("priority")) {
        const std::optional<int> number = Text::ToInt(EventReader::TextOf(*value));
        if (!number) read.Fail("priority");
        priority = number.value_or(0);
    }
    read.AnyText("event_tag", eventTag);
    read.Flag("teamSelect", m_isTeamSelect);
    read.Flag("HealReviveDisabled", m_isHealReviveDisabled);
    if (const Json* mode = read.Find("modeData")) {
        if (Result<void> isRead = modeData.CopyFrom(*mode); !isRead) return isRead;
        EventReader(*mode).List("rewardEligibility", rewardEligibility);
    }
    if (const Json* featured = read.Find("featuredCharater")) featuredCharacter = FeaturedCharacters(*featured);
    featuredManager = FeaturedManager(data["ManagerBonusData"]);
    read.Text("featuredSuperstarOffer", featuredSuperstarOffer);
    read.List("groups", groupConfigs);
    read.Flag("groupFollowsPlayer", GroupFollowsPlayer);
    read.List("minScoresConfig", minScoreConfigs);
    IsSingleFight = data["singleFight"].Text() == "1";
    if (read.Find("missionData")) ReadMission(read);
    if (mode == eGameMode::VEXHOLD)
        if (const auto superstars = VexholdProgressionData::ReadSuperstars(extra); !superstars) return superstars.Why();
    read.Text("nodeLinkData", nodeLinkData);
    read.Text("nodeInfluenceData", nodeInfluenceData);
    // if the league has this setting, it also replaces nodeInfluenceData
    read.Text("mlSwitchesData", nodeInfluenceData);
    read.Text("mlSwitchesData", mlSwitchesData);
    if (mode == eGameMode::PVP_EVENT) read.Flag("isSponsored", m_bSponsored);
    read.Flag("isEndlessEvent", IsEndlessEvent);
    return read.Done();
}

/// Reads the event's mode. Nobody can play the mode ALLIANCE_RIVAL, in which an alliance and its one rival each place a
/// team of wrestlers from several members: wars have taken its place.
void EventDefinition::ReadMode(EventReader& read)
{
    read.Member("mode", mode);
    category = read["category"].Text();
    switch (mode) {
    case eGameMode::PVP_EVENT:
    case eGameMode::PVP_RIVAL:
    case eGameMode::VEXHOLD:
        return read.Member("subMode", objective);
    case eGameMode::QUEST:
        return read.Member("subMode", objQuestMode);
    case eGameMode::ALLIANCE_EVENT:
        pveModeObjective = ePvEEventMode::NONE;
        [[fallthrough]];
    case eGameMode::PVE_EVENT:
    case eGameMode::CAMPAIGN_EVENT:
    case eGameMode::ROAD_TO_GLORY:
        return read.Member("subMode", pveModeObjective);
    default:
        return;
    }
}

/// Reads the settings that only leagues with a mission (an episode or campaign) have.
void EventDefinition::ReadMission(EventReader& read)
{
    read.Text("missionData", missionData);
    missionForAll = missionData;
    read.Number("minCR", minCR);
    read.Number("maxDeltaScore", maxDeltaScore);
    if (minScoreForLB < 1.0) read.Number("minScoreForLB", minScoreForLB);
    read.Number("milestone_rewards_event_end", milestoneRewardsEventEnd);
    if (const Json* settings = read.Find("extra")) {
        extra = settings->IsObject() ? *settings : Json();
        if (extra.IsObject()) ReadExtra();
    }
    read.List("missionDataCollection", missionDataCollection);
    read.List("cooperativeTargets", cooperativeTargets);
    read.Text("milestone_lb_tag", ranked_lb_tag);
    read.Text("ranked_lb_tag", ranked_lb_tag);
    read.Text("alliance_lb_tag", alliance_lb_tag);
    read.Text("progress_lb_tag", progress_lb_tag);
    read.Text("general_lb_tag", general_lb_tag);
    read.Text("fight_lb_tag", fight_lb_tag);
}

void EventDefinition::ReadExtra()
{
    const EventReader read(extra);
    const auto whole = [&](const char* key, int otherwise) {
        const Json* value = read.Find(key);
        const std::string text = value ? EventReader::TextOf(*value) : std::string();
        return text.empty() ? otherwise : Text::ToInt(text).value_or(0);
    };
    CanReplay = whole("canReplaySameDifficulty", CanReplay) == 1;
    ConfigSlotCount = whole("teamSlots", ConfigSlotCount);
    read.Flag("sequentialDifficulty", SequentialDifficulty);
    EnableDifficultyScaling = false;
    read.Flag("EnableDifficultyScaling", EnableDifficultyScaling);
    IsSingleObjOneTimeQuest = false;
    read.Flag("IsSingleObjOneTimeQuest", IsSingleObjOneTimeQuest);
}

/// Numbers those rewards that have the same condition, since older saves tell them apart by this number.
static void NumberSameConditions(std::vector<RwdData>& rewards)
{
    std::map<std::string, int> met;
    for (size_t place = 0; place < rewards.size(); ++place) {
        RwdData& reward = rewards[place];
        if (reward.name.empty()) reward.name = std::to_string(place + 1);
        if (const int before = met[reward.cond]++; before > 0) reward.cond += "#" + std::to_string(before);
    }
}

/// Reads the rewards in one object of a league's rewardConfigs. If the object has several lists, only the first one
/// counts. If a later object has a list of the same kind, it replaces the earlier list.
Result<void> EventDefinition::ReadRewards(const Json& data)
{
    EventReader read(data);
    for (const RewardKind& kind : rewardKinds)
        for (const char* key : {kind.oldKey, kind.key})
            if (read.Find(key)) {
                read.List(key, allRewards.*kind.list);
                NumberSameConditions(allRewards.*kind.list);
                return read.Done();
            }
    return {};
}

void EventDefinition::FindLeaderboards(const QV_League& league)
{
    for (const RewardKind& kind : rewardKinds) {
        const std::string& tag = this->*kind.tag;
        const auto board = std::ranges::find(league.leaderboardConfigs, tag, &QV_LeaderboardConfig::description);
        const bool isFight = kind.tag == &EventDefinition::fight_lb_tag;
        if (!tag.empty() && board != league.leaderboardConfigs.end() && (isFight || !(allRewards.*kind.list).empty()))
            this->*kind.leaderboard = board->id;
    }
}

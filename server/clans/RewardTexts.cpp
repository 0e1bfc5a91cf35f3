#include "server/clans/RewardTexts.h"

#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "engine/data/Text.h"
#include "modes/events/RwdCondition.h"
#include "player/rewards/AllianceBoostItem.h"
#include "server/boards/Leagues.h"

#include <algorithm>

namespace Servers {

/// Returns the reward that is written or deleted.
static QV_ClanReward RewardIn(const TextChange& change)
{
    QV_ClanReward reward = QV_ClanReward::Load(change.text.empty() ? change.Before() : change.text);
    reward.id = change.key.substr(std::string_view(ClanRewardKey::prefix).size());
    return reward;
}

bool RewardTexts::Are(const TextChange& change) { return change.key.starts_with(ClanRewardKey::prefix); }
bool RewardTexts::MayWrite(const TextChange& change) { return change.Before().empty() || change.IsOwn(); }

bool RewardTexts::MayDeleteOfAll(const TextChange& change)
{
    const int64_t expires = QV_ClanReward::Load(change.Before()).expireOn;
    return change.IsByLeader() || (expires > 0 && expires <= Now());
}
bool RewardTexts::MayDelete(const TextChange& change) { return change.IsOwn() || MayDeleteOfAll(change); }

// --- Boosts

// Nobody wins more boosts in the time in which one can be started. Games don't count more of one member either.
static constexpr int mostOfOne = 10;
static constexpr int64_t longest = 7 * 86400; // seconds for which any boost runs, and is shown afterwards

static int CountOwn(const TextChange& change)
{
    int count = 0;
    for (const AllianceBoostItem& boost : AllianceBoostItem::LoadList(change.Next(AllianceBoostItem::sharedKey)))
        count += change.IsOwnName(boost.m_UserName) && !boost.IsExpired();
    for (const auto& [key, state] : change.kept.AllMembers())
        count += key.starts_with(ClanRewardKey::prefix) && state["by"].Text() == IdOf(change.call.player) &&
                 QV_ClanReward::Load(state["value"].Text()).type == AllianceBoostItem::RewardType();
    return count;
}

/// A boost belongs to whoever writes it, and waits until it is started.
std::string RewardTexts::After(const TextChange& change)
{
    QV_ClanReward reward = RewardIn(change);
    if (reward.type != AllianceBoostItem::RewardType()) return change.text;
    if (change.Before().empty() && CountOwn(change) >= mostOfOne) return {};
    AllianceBoostItem boost = AllianceBoostItem::Load(reward.customData);
    boost.m_ID = reward.id;
    boost.m_eState = AllianceBoostItem::State::INACTIVE;
    if (!change.IsOwnName(boost.m_UserName)) boost.m_UserName = change.call.player["attribs"]["username"].Text();
    reward.customData = boost.Pack();
    return reward.Pack();
}

/// Those that run stay as they are. A new one must have waited among the rewards; its winner or a leader starts it.
std::string RewardTexts::RunningBoostsAfter(const TextChange& change)
{
    std::vector<AllianceBoostItem> running = AllianceBoostItem::LoadList(change.Before());
    for (const AllianceBoostItem& told : AllianceBoostItem::LoadList(change.text)) {
        const QV_ClanReward reward = QV_ClanReward::Load(change.kept[ClanRewardKey::Of(told.m_ID)]["value"].Text());
        const bool isKnown = std::ranges::count(running, told.m_ID, &AllianceBoostItem::m_ID) > 0;
        if (isKnown || reward.type != AllianceBoostItem::RewardType()) continue;
        AllianceBoostItem boost = AllianceBoostItem::Load(reward.customData);
        boost.m_ID = told.m_ID;
        const bool mayStart = change.IsOwnName(boost.m_UserName) || change.IsByLeader();
        if (!mayStart || boost.IsExpired()) continue;
        const auto isOfWinner = [&](const AllianceBoostItem& each) { return each.m_UserName == boost.m_UserName; };
        if (std::ranges::count_if(running, isOfWinner) >= mostOfOne) continue;
        if (!boost.Activate()) { // newer games have kinds that the servers don't know
            boost.m_eState = AllianceBoostItem::State::ACTIVE;
            boost.m_StartTimeStamp = Now();
            boost.m_EndTimeStamp = std::clamp(told.m_EndTimeStamp, Now(), Now() + longest);
            boost.m_DeadTimeStamp = std::clamp(told.m_DeadTimeStamp, boost.m_EndTimeStamp, Now() + longest);
        }
        running.push_back(boost);
    }
    return AllianceBoostItem::PackList(running);
}

// --- Rewards for points of the alliance

/// Splits the id of such a reward, "AllianceSeasonx7_3", into its league and its place among the league's rewards.
static std::optional<std::pair<std::string, size_t>> MilestoneOf(const QV_ClanReward& reward)
{
    const size_t end = std::min(reward.id.rfind('_'), reward.id.size());
    const std::optional<int> place = Text::ToInt(reward.id.substr(std::min(end + 1, reward.id.size())));
    if (!reward.type.ends_with("_milestone") || !place || *place < 0) return {};
    return std::pair(reward.id.substr(0, end), static_cast<size_t>(*place));
}

bool RewardTexts::AreMilestones(const TextChange& change) { return Are(change) && MilestoneOf(RewardIn(change)); }

/// Returns the alliance's points by which the league ranks alliances; absent if it doesn't.
static std::optional<double> PointsOf(const Call& call, const std::string& league)
{
    for (const Json& board : Leagues::BoardsOf(call.documents, league).AllItems()) {
        if (board["lb_target"].Text() != "groups:clan") continue;
        const std::string score = Leagues::ScoreOf(call.documents, league + ":" + board["lb_id"].Text());
        const size_t end = score.rfind(':');
        return call.group["league_scores"][score.substr(0, end)][score.substr(end + 1)].Double();
    }
    return {};
}

/// Members get the reward only if the alliance has the points for it.
std::string RewardTexts::MilestoneAfter(const TextChange& change)
{
    const auto [league, place] = *MilestoneOf(RewardIn(change));
    const std::optional<double> points = PointsOf(change.call, league);
    const Json rewards = Leagues::Find(change.call.documents, league)["configs"]["rewards"];
    for (const Json& lists : rewards.AllItems()) {
        const Json& milestones = lists["progressRewards"];
        if (!points || milestones.Count() == 0) continue;
        if (place >= milestones.Count()) return change.Before();
        const auto conditions = RwdCondition::ParseList(milestones[place]["cond"].Text());
        const EventStanding standing{.score = *points};
        const auto isMissed = [&](const RwdCondition& condition) { return condition.IsEligible(standing) == false; };
        return conditions && std::ranges::none_of(*conditions, isMissed) ? change.text : change.Before();
    }
    return change.text; // the servers don't know the league's rewards
}

}

// Rewards of leagues for points and for places.
#include "backend/QV_League.h"
#include "backend/QV_LeagueGroup.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/eCurrency.h"
#include "modes/events/EventData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/progress/PlayerProgressionData.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;

// Reports what leagues pay out for points and for final places. A payment arrives as
// OnMilestonePaid or OnRankPaid, whose rows have no event name of their own; SendMilestone and
// SendRankPrize look at the event's mode and record the more specific reports for it. The rows of
// those reports fill their fields through the writers that PrizeReports() registers, and their
// shapes then deal with the rewards. Several writers return more than one field, separated by
// semicolons, so the field numbers in the rows must leave room for them.
static const char* SizeOf(const EventData& event) { return TagEvent(event).Slots == 2 ? "2v2" : "3v3"; }

static std::string MilestoneHeadOf(const EventData& event)
{
    // League 7, group "A" and two slots give "7|A|2v2".
    return fmt::format("{}|{}|{}", event.league->id, event.group, SizeOf(event));
}

static std::string RankHeadOf(const EventData& event)
{
    const auto& group = event.league->groupInfo;
    // A league without group info still fills the third part, with "-1", so the size stays in
    // fourth place.
    const std::string head =
        fmt::format("{}|{}|{}|{}", event.league->id, event.group, group ? group->id : "-1", SizeOf(event));
    // The team is a fifth part that exists only in events where players choose a team.
    return event.m_isTeamSelect ? head + "|" + QVA::GetTeamSelectString() : head;
}

static std::string LimitAt(const EventData& event, int index)
{
    // std::ssize is signed, so a negative index compares correctly. An index outside the list
    // gives "0", which is how a missing next milestone is reported.
    const bool isThere = index >= 0 && index < std::ssize(event.progressRewards);
    return isThere ? Text::Exact(event.progressRewards[static_cast<size_t>(index)].Limit()) : "0";
}

/// Two fields: the milestone that was reached, and the next one.
static std::string LimitsOf(const EventData& event)
{
    // The index is negative before a first reward is reached, and then counts as 0. With limits
    // 100 and 250, an index of 0 gives "100;250", and an index of 1 gives "250;0".
    const int reached = std::max(event.progressRewardIndex, 0);
    return LimitAt(event, reached) + ";" + LimitAt(event, reached + 1);
}

/// Returns three fields about a season. The first one has two numbers: the player's points, and by how many points the
/// last reached reward is above the one before it. Then come the remaining time, and the points for the season's last
/// reward.
static std::string SeasonProgress(const EventData& season)
{
    // Two semicolons are three empty fields, so the result has the same width as in a running
    // season. The check for an empty list also comes before ScoreMax and the limits are used.
    if (season.Status() != QV_LeagueStatus::Started || season.progressRewards.empty()) return ";;";
    const int reached = season.progressRewardIndex;
    // This lambda doesn't check its index. The next line calls it only for a reached reward, and
    // for the one before it only when there is one.
    const auto limit = [&](int index) { return season.progressRewards[static_cast<size_t>(index)].Limit(); };
    // With limits 100 and 250, index 1 gives 150, index 0 gives 100 because nothing comes before
    // it, and a negative index gives -1.
    const double step = reached < 0 ? -1.0 : limit(reached) - (reached > 0 ? limit(reached - 1) : 0.0);
    // A negative score is raised to 0, and the cast drops any fraction of a point.
    return fmt::format("{}|{};{};{}", static_cast<int64_t>(std::max(season.Score(), 0.0)), Text::Exact(step),
                       QVA::FormattedTime(season.league->TimeRemaining(GameManager::TimeInSeconds())),
                       Text::Exact(season.ScoreMax()));
}

/// Returns the player's status in versus (see GetPVPModeStatus), without the mode's name at its beginning.
static std::string SeasonHead()
{
    const std::string status = QVA::GetPVPModeStatus(QVA::Form::Full, VersusMode::Current().Mode);
    // Without a bar, find returns npos, and adding 1 wraps it to 0, so the whole status is
    // returned unchanged.
    return status.substr(status.find('|') + 1);
}

// --- By the kind of league

static void SendMilestone(const Report& report)
{
    const auto& event = report.Get<EventData>("event");
    const auto& rewards = report.Get<QVA::Items>("rewards");
    // Find is dereferenced without a check, so both parameters must be given even for modes that
    // don't use them. Only the season's report passes the count on.
    const Value number = *report.Find("number"), count = *report.Find("count");
    // The mode decides which reports follow; a mode that isn't listed here sends nothing. For
    // versus events and seasons, the achievement is recorded before the lists of rewards.
    if (event.mode == eGameMode::PVP_EVENT) {
        Record("OnPVP_MilestoneAchieved", {{"event", event}, {"rewards", rewards}, {"number", number}});
        Record("OnPVP_MilestoneRewards", {{"event", event}, {"rewards", rewards}, {"number", number}});
    } else if (event.mode == eGameMode::PVP_SEASONS) {
        const std::string season = event.league->id;
        Record("On_SEASON_MilestoneAchieved",
               {{"season", season}, {"event", event}, {"rewards", rewards}, {"number", number}, {"count", count}});
        Record("On_SEASON_MilestoneRewards", {{"season", season}, {"rewards", rewards}});
    } else if (event.mode == eGameMode::QUEST) {
        // Quests use one report for milestones and ranks, and isMilestone tells them apart.
        Record("OnQuestRewards", {{"event", event}, {"rewards", rewards}, {"isMilestone", true}, {"number", number}});
    }
}

static void SendRankPrize(const Report& report)
{
    const auto& event = report.Get<EventData>("event");
    const auto& rewards = report.Get<QVA::Items>("rewards");
    // All three must be present, although the score is used only for VEXHOLD and the entries only
    // for versus events.
    const Value rank = *report.Find("rank"), score = *report.Find("score"), entries = *report.Find("entries");
    const std::string league = event.league->id;
    if (event.mode == eGameMode::PVP_EVENT) {
        Record("OnPVP_RankAchieved", {{"event", event}, {"rewards", rewards}, {"rank", rank}, {"entries", entries}});
        Record("OnPVP_RankRewards", {{"event", event}, {"rewards", rewards}, {"rank", rank}, {"entries", entries}});
    } else if (event.mode == eGameMode::PVP_SEASONS) {
        Record("On_SEASON_RankAchieved", {{"season", league}, {"rewards", rewards}, {"rank", rank}});
        Record("On_SEASON_RankRewards", {{"season", league}, {"rewards", rewards}});
    } else if (event.mode == eGameMode::VEXHOLD) {
        Record("VHRewardsClaim", {{"league", league}, {"rewards", rewards}, {"score", score}, {"rank", rank}});
    } else if (event.mode == eGameMode::QUEST) {
        // A quest's rank also closes the quest, so its completion is recorded before the rewards.
        // The rank travels under the name "number", as a milestone's number does.
        Record("OnQuest_Complete", {{"event", event}});
        Record("OnQuestRewards", {{"event", event}, {"rewards", rewards}, {"isMilestone", false}, {"number", rank}});
    }
}

// --- Shapes

/// Reports two lists of rewards: materials for ranks, and everything else. In both reports, the list stands after the
/// fields that the report's row has filled.
static void SendLists(const Report& report, const QVA::Fields& others)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    // The event is passed by address along with the rewards, unlike in the callers' calls that
    // build the other list.
    const QVA::Fields rankUpList = QVA::GetParamList_RewardRankUp_TagNew(rewards, &report.Get<EventData>("event"));
    // the report on rank materials only has the first two of these fields, not those about the leader
    constexpr size_t head = 2;
    // The copy is shortened, while report.event keeps its full head for the other list. For a
    // rank, the other rewards follow four fields (head, rank, entries, board), and the rank
    // materials follow only the first two.
    QVAEvent rankUps = report.event;
    rankUps.fields.resize(head);
    RewardShapes::SendList(report.event, "Reward_Others", others);
    RewardShapes::SendList(std::move(rankUps), "Rank_Up_Rewards", rankUpList);
}
static void SendMilestoneLists(const Report& report)
{
    SendLists(report, QVA::GetParamList_RewardOthers_MileStoneTagNew(report.Get<QVA::Items>("rewards")));
}
static void SendRankLists(const Report& report)
{
    SendLists(report, QVA::GetParamList_RewardOthers_RankTagNew(report.Get<QVA::Items>("rewards")));
}

// Writes one currency's reward as name and amount, for example "Gold|500" if EnumText gives
// "Gold". Without such a reward the text is empty; if there are several, a later one replaces an
// earlier one. The currency is a template argument so that each instance fits AddWriter as a plain
// function.
template <eCurrency currency> static std::string PaidIn(const QVA::Items& rewards)
{
    std::string text;
    for (const RewardItem& item : rewards)
        if (item.m_ItemCategory == eItemCategory::CURRENCY && item.m_subType1 == static_cast<int>(currency))
            text = fmt::format("{}|{}", EnumText(currency), item.m_quantity);
    return text;
}

void PrizeReports()
{
    // A writer is chosen by the type of the value as well as by its name, so "event:score" here
    // and "quest:score" for a quest can use the same word.
    AddWriter<EventData>("milestoneHead", MilestoneHeadOf);
    AddWriter<EventData>("rankHead", RankHeadOf);
    AddWriter<EventData>("board", [](const EventData& event) { return event.ranked_lb_id; });
    AddWriter<EventData>("limits", LimitsOf);
    AddWriter<EventData>("seasonProgress", SeasonProgress);
    // The bar is part of the text because the row joins this directly to the number: "3" stays "3"
    // without a team and becomes "3|" and the team with one.
    AddWriter<EventData>("team", [](const EventData& event) {
        return event.m_isTeamSelect ? "|" + QVA::GetTeamSelectString() : std::string();
    });
    // Does the same for the milestone's head, but takes the team from RewardShapes and not from
    // the reported event.
    AddValue("andTeamOfEvent", [] {
        const std::string team = RewardShapes::TeamOfEvent();
        return team.empty() ? team : "|" + team;
    });
    AddWriter<EventData>("score", [](const EventData& event) { return Text::Exact(event.Score()); });
    AddWriter<QVA::Items>("gold", PaidIn<eCurrency::Gold>);
    AddWriter<QVA::Items>("cash", PaidIn<eCurrency::Cash>);
    AddValue("seasonHead", SeasonHead);
    AddValue("respectOfAll", [] {
        return std::to_string(
            PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.AllModeTotalRespectPoints);
    });
    // The field numbers must fit what the writers return. "2 event:limits" fills fields 2 and 3,
    // so the next entry is 4; "3 event:seasonProgress" fills 3 to 5.
    AddRows({
        {"OnMilestonePaid", "", 0, "", Shape{"event, number, count, rewards", SendMilestone}},
        {"OnRankPaid", "", 0, "", Shape{"event, rank, score, entries, rewards", SendRankPrize}},
        {"OnPVP_MilestoneAchieved", "Milestone_Achieved", 11,
         "0 event:milestoneHead, 1 number+event:team, 2 event:limits, 4 event:matchStats, 5 event:score, "
         "6 rewards:xpStatus",
         RewardShapes::forEachCurrencyOrBlank},
        {"OnPVP_MilestoneRewards", "Milestone_", 2, "0 event:milestoneHead+@andTeamOfEvent, 1 number",
         Shape{"event, rewards", SendMilestoneLists}},
        {"OnPVP_RankAchieved", "Rank_Achieved", 11,
         "0 event:rankHead, 1 rank, 2 entries, 3 event:board, 6 rewards:xpStatus",
         RewardShapes::forEachCurrencyOrBlank},
        {"OnPVP_RankRewards", "Rank_", 4, "0 event:rankHead, 1 rank, 2 entries, 3 event:board",
         Shape{"event, rewards", SendRankLists}},
        {"On_SEASON_MilestoneAchieved", "PvP_Global_Milestone", 11,
         "0 @seasonHead, 1 season, 2 number|count, 3 event:seasonProgress, 9 rewards:xpStatus",
         RewardShapes::forGoldAndCashOrBlank},
        {"On_SEASON_MilestoneRewards", "PvP_Global_Milestone_", 1, "0 season", RewardShapes::inThree},
        {"On_SEASON_RankAchieved", "PvP_Global_Rank ", 11,
         "1 season, 2 rank, 3 @respectOfAll, 6 rewards:gold, 7 rewards:cash, 9 rewards:xpStatus"},
        {"On_SEASON_RankRewards", "PvP_Global_Rank_", 1, "0 season", RewardShapes::inThree},
    });
}

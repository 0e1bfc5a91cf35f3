/*
 * Builds the rows of numbers for the versus mode or event being played, each as text for two
 * moments: before the last win, and now. Current() picks one of three builders, and Show() writes
 * one of the two moments into the panel's places. Nothing is kept between calls, so each call
 * reads the mode, the records and the season anew. Rows and places are matched by index, so the
 * order of the rows matters to callers.
 */
#include "screens/versus/VersusStats.h"

#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/versus/PanelMenuVersusMatchObject.h"
#include "screens/versus/PanelMenuVersusStatObject.h"

#include <cmath>

namespace {

using Stats = std::vector<VersusStats::Stat>;

// Negative scores count as 0 and fractions are dropped, so 1234.9 is shown as 1234 points.
std::string Points(double score) { return Texts::Fill("{0:n0}", std::floor(std::max(score, 0.0))); }
std::string Gained(int points) { return Texts::Fill("+{0:n0}", points); }

Stats OfSingle(const VersusMode& played)
{
    const PvPStatsData::Record& record =
        PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.ResultsIn(played.Mode);
    const auto winRate = PanelMenuVersusMatchObject::WinRate;
    // respect (the points for versus matches) is only counted during a season
    const bool hasSeason = VersusMode::Season() != nullptr;
    // The record already includes the win, so the win rate before it is worked out with one win
    // less: 5 wins and 3 losses now mean 4 and 3 before.
    return {
        {"k_VS_STAT_RESPECT", hasSeason ? Points(VersusMode::SeasonBefore().Score) : "-",
         hasSeason ? Points(static_cast<double>(VersusMode::SeasonRespect())) : "-", Gained(played.ModePoints)},
        {"k_VS_STAT_WINBEST", std::to_string(played.Progress.WinStreakBest), std::to_string(record.HighestWinstreak)},
        {"k_VS_STAT_WINSTREAK", std::to_string(played.Progress.WinStreak), std::to_string(record.Winstreak)},
        {"k_VS_STAT_WINRATE", winRate(record.WinCount - 1, record.LoseCount),
         winRate(record.WinCount, record.LoseCount)}};
}

Stats OfRivals(const VersusMode& played)
{
    Stats stats = OfSingle(played);
    Team& defenders = PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam;
    const std::string defense = Points(std::ceil(defenders.GetTotalRating(true)));
    // Replaces the second row of OfSingle(), the best winning streak, so this index must follow a
    // change of order there. Both values are equal, which makes the tally after a fight skip this
    // row.
    stats[1] = {"k_VS_STAT_FOR_RIVALS", defense, defense};
    return stats;
}

int PartOfBoost(int points)
{
    const VersusBoostBase* boost = PlayerData::Current().m_inventory->GetActiveVersusBoost();
    // The boost's part is the total less the rounded-up share without the boost: 100 points at a
    // factor of 1.5 give 100 - 67 = 33.
    return boost ? points - RoundUp(static_cast<float>(points) / boost->Factor()) : 0;
}

/// The points at which the event's next prize is won.
std::string NextMilestone(const EventData& event, int index)
{
    // A negative index counts as the first prize, and an index past the last prize gives the text
    // for completed progress.
    const auto place = static_cast<size_t>(std::max(index, 0));
    if (event.progressRewards.empty()) return "0";
    return place < event.progressRewards.size() ? Points(event.progressRewards[place].Limit())
                                                : Texts::Get("k_QUEST_PROGRESS_COMPLETE");
}

/// Returns the numbers for an event. A sponsor's event has no prizes for points, only for ranks.
Stats OfEvent(const VersusMode& played)
{
    const EventData& event = *played.ModeEvent;
    const EventSpecificData record = played.EventRecord();
    const float multiplier =
        TagEvent(event).GetMutiplierforTag(record.m_Winsteak, record.m_IsDeathSquad == 1).Multiplier;
    const auto times = [](float factor) { return Texts::Fill("x{0:0.##}", factor); };
    const int boost = event.m_bSponsored ? 0 : PartOfBoost(played.ModePoints);
    // With 100 points at a boost factor of 2, the gain is +50, the boost another +50, and the last
    // value is the score less 50, where the tally stops between its two steps.
    Stats stats{{event.m_bSponsored ? "k_VS_STAT_SPONSORED" : "k_VS_STAT_SCORE", Points(played.Progress.Event.Score),
                 Points(event.Score()), Gained(played.ModePoints - boost), boost > 0 ? Gained(boost) : "",
                 Points(event.Score() - boost)},
                {"k_VS_STAT_WINSTREAK", std::to_string(played.Progress.WinStreak), std::to_string(record.m_Winsteak)},
                {"k_VS_STAT_MULTIPLIER", times(played.Progress.Multiplier), times(multiplier)}};
    if (!event.m_bSponsored)
        stats.push_back({"k_VS_STAT_NEXT_MILESTONE", NextMilestone(event, played.Progress.Event.Milestone),
                         NextMilestone(event, event.progressRewardIndex + 1)});
    return stats;
}

}

std::vector<VersusStats::Stat> VersusStats::Current()
{
    const VersusMode& played = VersusMode::Current();
    // Rivals comes first, so its rows are shown even if an event is set.
    if (played.Mode == eVersusMode::RIVALS) return OfRivals(played);
    return played.ModeEvent ? OfEvent(played) : OfSingle(played);
}

void VersusStats::Show(const std::vector<Ref<PanelMenuVersusStatObject>>& places, bool asBefore)
{
    const std::vector<Stat> stats = Current();
    for (size_t i = 0; i < places.size(); ++i) {
        // Rows beyond the number of places are left out without notice.
        if (i < stats.size())
            places[i]->EnableStat(Texts::Get(stats[i].title), asBefore ? stats[i].before : stats[i].now);
        else
            places[i]->DisableStat();
    }
}

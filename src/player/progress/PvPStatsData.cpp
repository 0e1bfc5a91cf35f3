/*
 * Counts results and respect points separately for each versus mode, and keeps the sum of the
 * points over all modes. Wins and losses find their record through `RecordOf`, and `Shift` moves
 * its limited balance of wins and losses. Each change of respect points renews the total. `Pack`
 * lists the fields for the text, where their order is the format.
 */
#include "player/progress/PvPStatsData.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"

#include <algorithm>

static constexpr const char* statsEnd = "83;";

PvPStatsData::Record& PvPStatsData::RecordOf(eVersusMode mode)
{
    // Each mode other than `RIVALS` and `SINGLE` is counted under `Tag`.
    return mode == eVersusMode::RIVALS ? Rivals : mode == eVersusMode::SINGLE ? Single : Tag;
}
const PvPStatsData::Record& PvPStatsData::ResultsIn(eVersusMode mode) const
{
    // The cast only allows `RecordOf` to be shared: it selects a record without changing it, and
    // the result is const again.
    return const_cast<PvPStatsData*>(this)->RecordOf(mode);
}

static void Shift(PvPStatsData::Record& record, eVersusMode mode, int by)
{
    const EPISODE_AI_CONFIG& config = GameVariables::Instance().StoryModeConfig.AIConfig;
    const int most = (mode == eVersusMode::RIVALS ? config.RivalsNew : config.VersusNew).MaxWinLossDiff;
    // With a limit of 10, a win at 10 leaves 10, and the next loss gives 9, so surplus wins aren't
    // remembered. The limit must not be negative, since `std::clamp` needs ordered bounds.
    record.Adj_WinLoseCount = std::clamp(record.Adj_WinLoseCount + by, -most, most);
}

/// Counts a win. It sets the number of losses in a row back to 0; only for fights of teams, that number stays.
void PvPStatsData::AddWin(eVersusMode mode, int64_t respectPoints)
{
    Record& record = RecordOf(mode);
    ++record.WinCount;
    ++record.Winstreak;
    if (&record != &Tag) record.LossStreak = 0;
    record.HighestWinstreak = std::max(record.HighestWinstreak, record.Winstreak);
    Shift(record, mode, 1);
    AddRespect(mode, respectPoints);
}

void PvPStatsData::AddRespect(eVersusMode mode, int64_t respectPoints)
{
    RecordOf(mode).RespectPoints += respectPoints;
    // Summing all three modes again, instead of adding the new points, also corrects a total that
    // had drifted from them.
    CalculateAllModeTotalRespectPoints();
}

void PvPStatsData::AddLoss(eVersusMode mode)
{
    Record& record = RecordOf(mode);
    ++record.LoseCount;
    ++record.LossStreak;
    record.Winstreak = 0;
    Shift(record, mode, -1);
}

void PvPStatsData::CalculateAllModeTotalRespectPoints()
{
    AllModeTotalRespectPoints = Single.RespectPoints + Tag.RespectPoints + Rivals.RespectPoints;
}

void PvPStatsData::Pack(PackedText& f)
{
    // The fields aren't grouped by mode. Moving one would make existing texts put numbers into the
    // wrong members.
    f(Single.Winstreak, 0);
    f(Single.HighestWinstreak, 0);
    f(Single.RespectPoints, 0);
    f(Tag.Winstreak, 0);
    f(Tag.HighestWinstreak, 0);
    f(Single.WinCount, 0);
    f(Single.LoseCount, 0);
    f(Tag.WinCount, 0);
    f(Tag.LoseCount, 0);
    f(Tag.RespectPoints, 0);
    f(Rivals.RespectPoints, 0);
    f(Rivals.Winstreak, 0);
    f(Rivals.HighestWinstreak, 0);
    f(Rivals.WinCount, 0);
    f(Rivals.LoseCount, 0);
    f(AllModeTotalRespectPoints, 0);
    f(Single.LossStreak, 0);
    f(Rivals.LossStreak, 0);
    f(Tag.LossStreak, 0);
    f(Single.Adj_WinLoseCount, 0);
    f(Tag.Adj_WinLoseCount, 0);
    f(Rivals.Adj_WinLoseCount, 0);
}

std::string PvPStatsData::Pack() const { return PackedText::Write(statsEnd, *this); }

bool PvPStatsData::Load(const std::string& text)
{
    const bool isSound = text.empty() || PackedText::Read(text, statsEnd, *this);
    // This comes before the total is calculated, so that negative points can't reduce it.
    Rivals.RespectPoints = std::max<int64_t>(Rivals.RespectPoints, 0);
    // Fills in a total that is absent or not positive: 40, 0 and 10 points with a total of 0 give
    // 50. A positive total is kept as it was read, even if it differs from the sum.
    if (AllModeTotalRespectPoints < 1) CalculateAllModeTotalRespectPoints();
    return isSound;
}

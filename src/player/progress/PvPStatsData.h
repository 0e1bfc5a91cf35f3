// The player's wins and losses against other players, by versus mode. Other players see them with the player's team.
#pragma once

#include "core/data/PackedRecord.h"
#include "game/kinds/eVersusMode.h"

#include <cstdint>
#include <string>

class PackedText;

struct PvPStatsData : PackedRecord
{
    /// The player's wins and losses in one versus mode.
    struct Record
    {
        int Winstreak = 0, LossStreak = 0, HighestWinstreak = 0;
        int WinCount = 0, LoseCount = 0;
        int Adj_WinLoseCount = 0; // won fights minus lost ones, within the limits of the balancing tables
        int64_t RespectPoints = 0;
    };
    Record Single, Tag, Rivals;
    int64_t AllModeTotalRespectPoints = 0;

    const Record& ResultsIn(eVersusMode mode) const;
    void AddWin(eVersusMode mode, int64_t respectPoints);
    void AddLoss(eVersusMode mode);
    /// Adds respect points, without counting a fight.
    void AddRespect(eVersusMode mode, int64_t respectPoints);

    std::string Pack() const;
    /// Reads the saved record. Returns false if some of the text was invalid.
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    Record& RecordOf(eVersusMode mode);
    void CalculateAllModeTotalRespectPoints();
};

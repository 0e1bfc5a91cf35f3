// What the player has won and lost against other players, by how they met. Others see it with his team.
#pragma once

#include "game/kinds/eVersusMode.h"

#include <cstdint>
#include <string>

class PackedText;

struct PvPStatsData
{
    /// The record of one way to meet.
    struct Record
    {
        int Winstreak = 0, LossStreak = 0, HighestWinstreak = 0;
        int WinCount = 0, LoseCount = 0;
        int Adj_WinLoseCount = 0; // wins less losses, within what the balancing allows
        int64_t RespectPoints = 0;
    };
    Record Single, Tag, Rivals;
    int64_t AllModeTotalRespectPoints = 0;

    const Record& Of(eVersusMode mode) const;
    void AddWin(eVersusMode mode, int64_t respectPoints);
    void AddLoss(eVersusMode mode);
    /// Without a fight.
    void AddRespect(eVersusMode mode, int64_t respectPoints);

    std::string Pack() const;
    /// False where some of it made no sense.
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    Record& Played(eVersusMode mode);
    void CalculateAllModeTotalRespectPoints();
};

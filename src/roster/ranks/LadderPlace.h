// A place on a ladder of ranks and levels. If a player has earned a place beyond the end of today's ladder, the last
// place counts: the save keeps the earned one, which counts again as soon as the ladder is long enough.
#pragma once

#include <algorithm>
#include <compare>

struct LadderPlace
{
    int rank = 0, level = 0, xp = 0;

    auto operator<=>(const LadderPlace&) const = default;
    /// Returns the level that counts if the table of ranks ends at `highestRank` and `highestLevel`.
    int LevelWithin(int highestRank, int highestLevel) const
    {
        const int end = std::max(highestLevel, 0);
        return rank > highestRank && level >= 0 ? end : std::clamp(level, 0, end);
    }
};

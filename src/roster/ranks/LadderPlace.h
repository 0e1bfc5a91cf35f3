// How far somebody has come on a ladder of ranks and levels. Whoever has climbed higher than today's tables let him
// stands at the end of their ladder: his save keeps the place that he has earned, and he has it again on a longer one.
#pragma once

#include <algorithm>
#include <compare>

struct LadderPlace
{
    int rank = 0, level = 0, xp = 0;

    auto operator<=>(const LadderPlace&) const = default;
    /// On a ladder that lets him come to that rank, and there so far.
    int LevelWithin(int highestRank, int highestLevel) const
    {
        const int end = std::max(highestLevel, 0);
        return rank > highestRank && level >= 0 ? end : std::clamp(level, 0, end);
    }
};

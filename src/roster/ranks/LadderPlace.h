// How far somebody has come on a ladder of ranks and levels. Whoever has climbed higher than today's tables let him
// stands at the end of their ladder: his save keeps the place that he has earned, and he has it again on a longer one.
#pragma once

#include <compare>

struct LadderPlace
{
    int rank = 0, level = 0, xp = 0;

    auto operator<=>(const LadderPlace&) const = default;
};

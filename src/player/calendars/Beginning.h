// When something began for the player. The device's clock may have been wrong then, or be wrong for a while: as soon as
// it is right again, so is this.
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>

struct Beginning
{
    int64_t time = 0;   // in seconds since 1970, as all of them; 0: not yet
    int64_t before = 0; // as it was until the clock went back behind it; 0 while it never did
    int64_t seen = 0;   // what the clock said last

    /// False where all is as it was. A clock that went back was wrong if it leaps further than he lived by it.
    bool Follow(int64_t now)
    {
        constexpr int64_t day = 86400;
        const int64_t lived = std::max(seen - time, day), leap = now - seen;
        seen = now;
        if (time > now) {
            before = std::max(before, time);
            time = now;
            return true;
        }
        if (before == 0 || leap <= lived) return false;
        time = std::min(std::exchange(before, 0), now);
        return true;
    }
};

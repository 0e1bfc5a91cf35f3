// When something began for the player. The device's clock may have been wrong then, or be wrong for a while: as soon as
// it is right again, so is this.
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>

struct Beginning
{
    int64_t time = 0;    // in seconds since 1970, as all of them; 0: not yet
    int64_t before = 0;  // as it was until the clock went back behind it; 0 while it never did
    int64_t seen = 0;    // what the clock said last
    int64_t late = 0;    // by so much it had been behind then
    bool isSure = false; // the servers have told the time since

    /// By a clock that is right.
    int64_t Time() const { return time + late; }
    /// True where it is to be saved, at least once a day: a later start has to know what the clock said. A clock that
    /// went back was wrong if it leaps further than he lived by it. One that leaps over all that was to come had been
    /// behind, unless the servers know better: he goes on where he was. What he began lasts so many seconds, or for
    /// ever where that is 0.
    bool Follow(int64_t now, int64_t lasts = 0)
    {
        constexpr int64_t day = 86400;
        const int64_t lived = std::max(seen - Time(), day), leap = now - seen;
        const bool leapsOver = lasts > 0 && leap > lasts && seen < Time() + lasts;
        const bool wasAhead = late > 0 && Time() > now, isAnotherDay = time > 0 && now / day != seen / day;
        if (wasAhead) late = 0;
        seen = now;
        if (time > now) {
            before = std::max(before, time);
            time = now;
            return true;
        }
        if (before > 0) {
            if (leap <= lived) return wasAhead || isAnotherDay;
            time = std::min(std::exchange(before, 0), now);
            return true;
        }
        const bool wasBehind = leapsOver && time > 0 && late == 0 && !isSure;
        if (wasBehind) late = leap;
        return wasAhead || wasBehind || isAnotherDay;
    }
};

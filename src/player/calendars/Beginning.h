// The time when something began for the player. The device's clock may have been wrong then, or may be wrong for a
// while; the time is corrected as soon as the clock is.
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>

struct Beginning
{
    int64_t time = 0; // when the thing began, in seconds since 1970, like the other times here; 0: it hasn't begun
    // `time` as it was before the clock was put back to an earlier moment, so that `time` had to be lowered; 0: this
    // never happened
    int64_t before = 0;
    int64_t seen = 0;    // the latest time that the clock has shown
    int64_t late = 0;    // seconds by which the device's clock was behind when the thing began
    bool isSure = false; // whether the servers have told the time since the beginning

    /// Returns the beginning by a correct clock.
    int64_t Time() const { return time + late; }
    /// Tells the object the clock's time, and corrects the beginning if the clock was wrong. `lasts` is the duration in
    /// seconds of what has begun; 0: for ever. Returns whether the object must be saved, which is at least once a day,
    /// since the next start must know the last time of the clock.
    ///
    /// If the clock was put back, and later jumps forward by more than the time that had passed since the beginning,
    /// the beginning from before counts again. If the clock jumps past the whole duration at once, it had been behind,
    /// and the player continues where they were. The exception is a clock that the servers have confirmed: then the
    /// time has really passed.
    bool CorrectByClock(int64_t now, int64_t lasts = 0)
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

// Sets the game's clock ahead of the machine's clock, so that a test can live through whole days.
#pragma once

#include "engine/data/DateTime.h"

#include <chrono>
#include <functional>

inline void SetClockAhead(const std::function<double()>& seconds)
{
    DateTime::SetClock([seconds] {
        const std::chrono::duration<double> now = std::chrono::system_clock::now().time_since_epoch();
        return DateTime::FromUnixSeconds(now.count() + seconds());
    });
}

/// Sets the game's clock to this moment, from which it goes on.
inline void SetClockTo(const DateTime& moment)
{
    DateTime::SetClock({});
    const double ahead = (moment - DateTime::UtcNow()).TotalSeconds();
    SetClockAhead([ahead] { return ahead; });
}

// The machine's clock, that many seconds ahead, until it is set anew: for whole days within a test.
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

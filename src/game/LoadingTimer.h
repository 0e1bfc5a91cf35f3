// Measures how long each part of a start takes, for reports to the developers.
#pragma once

#include "engine/scene/Time.h"

#include <utility>

namespace LoadingTimer {

/// Seconds since the last call, or since the program has started.
inline double Lap()
{
    static double last = 0.0;
    const double now = Time::RealSinceStart();
    return now - std::exchange(last, now);
}

}

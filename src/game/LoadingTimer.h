// How long each part of a start takes, as whoever makes the game is told.
#pragma once

#include "engine/scene/Time.h"

#include <utility>

namespace LoadingTimer {

/// Seconds since the last one, or since the program has begun.
inline double Lap()
{
    static double last = 0.0;
    const double now = Time::RealSinceStart();
    return now - std::exchange(last, now);
}

}

// Waits of routines that count the time of frames, as fades do, whatever the time scale is.
#pragma once

#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"

/// Until it holds, or the time is over.
inline Until Within(double seconds, std::function<bool()> holds)
{
    return Until([end = Time::UnscaledNow() + seconds, holds = std::move(holds)] {
        return holds() || Time::UnscaledNow() >= end;
    });
}
inline Until UnscaledSeconds(double seconds)
{
    return Within(seconds, [] { return false; });
}

// Waits for routines that count real frame time, whatever the time scale is, as fades do.
#pragma once

#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"

/// Waits until the condition is true, or the time is over.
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

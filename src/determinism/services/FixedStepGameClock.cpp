/*
 * Computes the time from a count of steps with one multiplication, not a running sum, so equal
 * counts give equal bits.
 */
#include "determinism/services/FixedStepGameClock.h"

#include "engine/base/program/Log.h"

#include <algorithm>

FixedStepGameClock::FixedStepGameClock(std::function<int()> fixedFrame, float fixedDeltaTime,
                                       std::function<int()> roundBeganAt)
    : _fixedFrame(std::move(fixedFrame)), _fixedDeltaTime(fixedDeltaTime), _roundBeganAt(std::move(roundBeganAt))
{
    ASSERT(_fixedFrame, "the clock needs frames to count");
}

float FixedStepGameClock::Time() const
{
    const int start = _roundBeganAt ? std::max(_roundBeganAt(), 0) : 0;
    // With steps of 0.02 s and a round begun at step 300, step 350 gives 50 * 0.02 + 1000 = 1001.
    const float elapsed = _fixedDeltaTime * static_cast<float>(std::max(_fixedFrame() - start, 0));
    return elapsed + SharedRoundBase;
}

#include "determinism/services/FixedStepGameClock.h"

#include "engine/base/Log.h"

#include <algorithm>

FixedStepGameClock::FixedStepGameClock(std::function<int()> fixedFrame, float fixedDeltaTime, Bases bases,
                                       std::function<int()> roundBeganAt)
    : _fixedFrame(std::move(fixedFrame)), _fixedDeltaTime(fixedDeltaTime), _bases(bases),
      _roundBeganAt(std::move(roundBeganAt))
{
    ASSERT(_fixedFrame, "the clock needs frames to count");
}

float FixedStepGameClock::Since(float base) const
{
    int start = 0;
    if (_roundBeganAt && _roundBeganAt() >= 0) {
        start = _roundBeganAt();
        base = SharedRoundBase;
    }
    float elapsed = _fixedDeltaTime * static_cast<float>(std::max(_fixedFrame() - start, 0));
    return elapsed + base;
}

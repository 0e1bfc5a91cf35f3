// The time of an ordinary fight, which is the engine's.
#pragma once

#include "determinism/services/IGameClock.h"

class EngineGameClock final : public IGameClock
{
public:
    EngineGameClock() = default;
    /// Continues from another clock's times, so that delays that a fight began by that clock end on time.
    explicit EngineGameClock(const IGameClock& before);

    float DeltaTime() const override;
    float FixedDeltaTime() const override;
    float Time() const override;
    float RealtimeSinceStartup() const override;
    float UnscaledTime() const override;
    float TimeSinceLevelLoad() const override;
    int FixedFrame() const override { return -1; }

private:
    // By how many seconds each of the fight's times is ahead of the engine's.
    double _time = 0.0, _realtime = 0.0, _unscaled = 0.0, _levelLoad = 0.0;
};

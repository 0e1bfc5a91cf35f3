// Time that only fixed steps move on. It goes on from the engine's time at the run's start; with a round to count from,
// all its times are the same and begin at a fixed value with the round, so that two devices agree.
#pragma once

#include "determinism/services/IGameClock.h"

#include <functional>

class FixedStepGameClock final : public IGameClock
{
public:
    static constexpr float SharedRoundBase = 1000.0f;

    /// The engine's times when the clock was built.
    struct Bases
    {
        float time = 0.0f, realtime = 0.0f, unscaled = 0.0f, levelLoad = 0.0f;
    };
    /// What the round began at is -1 before it.
    FixedStepGameClock(std::function<int()> fixedFrame, float fixedDeltaTime, Bases bases,
                       std::function<int()> roundBeganAt = {});

    float DeltaTime() const override { return _fixedDeltaTime; }
    float FixedDeltaTime() const override { return _fixedDeltaTime; }
    float Time() const override { return Since(_bases.time); }
    float RealtimeSinceStartup() const override { return Since(_bases.realtime); }
    float UnscaledTime() const override { return Since(_bases.unscaled); }
    float TimeSinceLevelLoad() const override { return Since(_bases.levelLoad); }
    int FixedFrame() const override { return _fixedFrame(); }

private:
    float Since(float base) const;

    std::function<int()> _fixedFrame;
    float _fixedDeltaTime;
    Bases _bases;
    std::function<int()> _roundBeganAt;
};

// The time of a run, which only advances with the fight's steps. All its times are equal and start at a fixed value:
// the engine's times differ from device to device, and with them the last bits of every sum.
#pragma once

#include "determinism/services/IGameClock.h"

#include <functional>

class FixedStepGameClock final : public IGameClock
{
public:
    static constexpr float SharedRoundBase = 1000.0f;

    /// If `roundBeganAt` is given (it returns -1 before the round), time starts again with the round, since two devices
    /// may begin a fight at different moments.
    FixedStepGameClock(std::function<int()> fixedFrame, float fixedDeltaTime, std::function<int()> roundBeganAt = {});

    float DeltaTime() const override { return _fixedDeltaTime; }
    float FixedDeltaTime() const override { return _fixedDeltaTime; }
    float Time() const override;
    float RealtimeSinceStartup() const override { return Time(); }
    float UnscaledTime() const override { return Time(); }
    float TimeSinceLevelLoad() const override { return Time(); }
    int FixedFrame() const override { return _fixedFrame(); }

private:
    std::function<int()> _fixedFrame;
    float _fixedDeltaTime;
    std::function<int()> _roundBeganAt;
};

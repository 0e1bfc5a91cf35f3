// The engine's time.
#pragma once

#include "determinism/services/IGameClock.h"

class EngineGameClock final : public IGameClock
{
public:
    float DeltaTime() const override;
    float FixedDeltaTime() const override;
    float Time() const override;
    float RealtimeSinceStartup() const override;
    float UnscaledTime() const override;
    float TimeSinceLevelLoad() const override;
    int FixedFrame() const override { return -1; }
};

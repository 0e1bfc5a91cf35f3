// Lets both devices of a lockstep match end their countdown at the same step: soon after the slower one has counted
// down.
#pragma once

#include <cstdint>

class FixedStepDeferredScheduler;

class LocalMpCountdownSync
{
public:
    static constexpr uint8_t EventCountdownDone = 7;

    static void Install();
    /// The scheduler of a fight that is being set up.
    static void Attach(FixedStepDeferredScheduler& scheduler);
    /// Steps from the later of both countdowns to the beginning, so that no device is beyond it yet.
    static int MarginFrames();
};

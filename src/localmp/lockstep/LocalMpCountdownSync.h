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
    /// Called while a fight is set up. Once this device's countdown is over, the other device is told.
    static void Attach(FixedStepDeferredScheduler& scheduler);
    /// Number of steps between the end of the later countdown and the round's beginning. It is so large that neither
    /// device has already passed the step in which the round begins.
    static int MarginFrames();
};

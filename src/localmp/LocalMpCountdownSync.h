// Lets both devices of a lockstep match end their countdown at the same step.
#pragma once

class FixedStepDeferredScheduler;

// At rest: nobody to wait for.
class LocalMpCountdownSync
{
public:
    static void Attach(FixedStepDeferredScheduler& scheduler) {}
};

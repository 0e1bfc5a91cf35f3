// Decides at the start of a fight whether it is a run, which gets its time, delays and random numbers from the fixed
// steps.
#pragma once

#include <string>

struct DeterminismArmFile;

class IDeterminismPolicy
{
public:
    virtual ~IDeterminismPolicy() = default;

    /// Whether the fight is a run. `reason` gets the cause, which is written at the head of the run's log. `arm` is
    /// null if there is no arm file, which says how to run the fight.
    virtual bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                                std::string& reason) const = 0;
};

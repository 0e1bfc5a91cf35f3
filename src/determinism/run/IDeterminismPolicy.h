// Decides at the start of a fight whether it is a run, which gets its time, delays and random numbers from the fixed
// steps.
#pragma once

#include <string>

struct DeterminismArmFile;

class IDeterminismPolicy
{
public:
    virtual ~IDeterminismPolicy() = default;

    /// Returns whether the fight is a run, and puts the cause of this decision into `reason`; the log of a run begins
    /// with it. `arm` is the content of the arm file, which says how to run the fight. It is null if there is no such
    /// file.
    virtual bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                                std::string& reason) const = 0;
};

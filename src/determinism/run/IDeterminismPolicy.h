// Decides at the start of a fight whether it runs on the fixed-step services.
#pragma once

#include <string>

struct DeterminismArmFile;

class IDeterminismPolicy
{
public:
    virtual ~IDeterminismPolicy() = default;

    /// Whether the fight runs on the fixed-step services. `reason` gets the cause, which is written at the head of the
    /// run's log. `arm` is null if there is no arm file.
    virtual bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                                std::string& reason) const = 0;
};

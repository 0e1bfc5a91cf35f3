// Decides at the start of a fight whether it runs on the fixed-step services.
#pragma once

#include <string>

struct DeterminismArmFile;

class IDeterminismPolicy
{
public:
    virtual ~IDeterminismPolicy() = default;

    /// The reason is written at the head of the run's log. Without an arm file, arm is null.
    virtual bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                                std::string& reason) const = 0;
};

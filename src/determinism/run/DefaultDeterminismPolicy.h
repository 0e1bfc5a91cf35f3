// Decides which fights become runs: matches in lockstep, and fights for which a test tool has written an arm file,
// which says how the next fight is run.
#pragma once

#include "determinism/run/IDeterminismPolicy.h"

class DefaultDeterminismPolicy final : public IDeterminismPolicy
{
public:
    bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                        std::string& reason) const override;
};

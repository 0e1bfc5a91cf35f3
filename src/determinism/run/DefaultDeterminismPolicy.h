// Decides which fights become runs: those for which there is an arm file, which says how to run them, and matches in
// lockstep.
#pragma once

#include "determinism/run/IDeterminismPolicy.h"

class DefaultDeterminismPolicy final : public IDeterminismPolicy
{
public:
    bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                        std::string& reason) const override;
};

// Runs are for armed fights and for matches in lockstep.
#pragma once

#include "determinism/run/IDeterminismPolicy.h"

class DefaultDeterminismPolicy final : public IDeterminismPolicy
{
public:
    bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                        std::string& reason) const override;
};

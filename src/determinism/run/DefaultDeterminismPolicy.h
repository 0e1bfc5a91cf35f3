// The usual policy: runs begin in fights with an arm file, and in matches in lockstep.
#pragma once

#include "determinism/run/IDeterminismPolicy.h"

class DefaultDeterminismPolicy final : public IDeterminismPolicy
{
public:
    bool ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch, bool localMpDeterministicSwitch,
                        std::string& reason) const override;
};

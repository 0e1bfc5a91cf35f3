// The energy that one side saves up for its special moves.
#pragma once

#include "engine/scene/Component.h"

// At rest: gaining and spending energy.
class EnergySystem : public Component
{
public:
    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
};

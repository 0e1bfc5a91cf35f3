// A fighter's health and all that changes it. Sits on the fighter's root object.
#pragma once

#include "engine/scene/Component.h"

// At rest: damage and healing.
class HealthManager : public Component
{
public:
    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
};

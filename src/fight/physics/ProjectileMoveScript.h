// An object that flies at a fighter. The controller of its owner lists it until it is destroyed.
#pragma once

#include "engine/scene/Component.h"

class ProjectileMoveScript : public Component
{
public:
    bool destroyMe = false; // destroys the projectile in the next step

    /// Destroys the projectile if that was requested. True once it is gone.
    bool IsDestroyed();
    // At rest: would move the projectile, but no move throws one yet.
    void DoFixedUpdate() {}

    void Describe(Fields& f) override;
};

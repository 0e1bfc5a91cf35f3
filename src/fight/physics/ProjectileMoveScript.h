// Something that flies at a fighter. Its owner's controller lists it until it is destroyed.
#pragma once

#include "engine/scene/Component.h"

class ProjectileMoveScript : public Component
{
public:
    bool destroyMe = false; // with the next step

    /// True once it is gone; it goes in this call where somebody has asked for that.
    bool IsDestroyed();
    // At rest: its flight. No move makes one.
    void DoFixedUpdate() {}

    void Describe(Fields& f) override;
};

// Turns a fighter's head to a place, after his clip has posed him. Only seen: no fight depends on it.
#pragma once

#include "engine/scene/Component.h"
#include "fight/engine/HeadLook.h"

// At rest: the bending.
class HeadLookScript : public Component
{
public:
    std::vector<BendingSegment> segments;
    std::vector<NonAffectedJoints> nonAffectedJoints;
    Vec3 target{0.0f};
    float effect = 1.0f;
    bool overrideAnimation = false;

    void Describe(Fields& f) override;
};

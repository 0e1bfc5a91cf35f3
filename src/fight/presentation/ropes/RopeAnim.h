// How a rope of the ring swings when a move shakes it: a packaged record below 11_RopeAnimations.
#pragma once

#include "engine/base/Math.h"
#include "engine/data/DataAsset.h"
#include "fight/kinds/arena/eRopeAnimations.h"

#include <vector>

/// An impact on the rope.
struct RopePush
{
    float seconds = 0.0f; // seconds from the beginning of the animation to the impact
    float part = 0.5f;    // where the impact hits the rope: 0 at its beginning, 1 at its end
    Vec3 velocity{0.0f};  // the impact's speed in metres a second: along the rope, up, and out of the ring

    void Describe(Fields& f);
};

class RopeAnim : public DataAsset
{
public:
    eRopeAnimations m_ropeAnimationType = eRopeAnimations::NONE;
    std::vector<RopePush> m_pushes;

    void Describe(Fields& f) override;
};

// Lays the hands of somebody who stands outside the ring on the top rope. All wrestlers share the clips for this, which
// say when a hand holds the rope; but the rope is equally high for all.
#pragma once

#include "engine/scene/SceneObject.h"

#include <array>

class HandsOnRope final : public Component
{
public:
    Vec3 rope{0.0f}; // a point of the top rope, which runs along the world's x axis

    void Describe(Fields& f) override;
    void OnFixedStep() override;
    int ExecutionOrder() const override { return 10; } // runs after the clips have posed the figure

private:
    std::array<float, 2> m_firmness{}; // how firmly the left and the right hand hold the rope, from 0 to 1
};

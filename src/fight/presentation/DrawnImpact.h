// The moment of a blocked blow in the drawn picture. The fight pushes the two fighters apart in the step in which the
// blow counts. Here, they stay together until the blow is seen to arrive, and slide apart afterwards.
#pragma once

#include "engine/base/Math.h"

#include <array>

class SceneObject;

class DrawnImpact
{
public:
    /// Holds back the bodies after a blocked blow. Call once a frame, before the feet are drawn; `isStopped` is true in
    /// the first frame in which the blow counts.
    void Draw(const std::array<SceneObject*, 2>& figures, bool isStopped, float seconds);

private:
    std::array<Vec3, 2> m_drawn{}; // places of the hips in the last frame
    std::array<Vec3, 2> m_met{};   // places of the hips when the last blow was blocked
    float m_passed = 1.0f;         // seconds since then
};

// The breath of a fighter whose clip has ended, as while lying on the mat: without it, the figure would look frozen.
// Fighters who wait for the next move breathe the more deeply, the more tired they are, and throwers are out of breath
// after a throw.
#pragma once

#include "engine/base/Ref.h"

class SceneObject;

class DrawnBreath
{
public:
    static constexpr float none = 0.0f, calm = 1.0f, gasping = 2.0f;
    /// Lets the figure breathe. Call once a frame, after the clip has posed the figure.
    void Draw(SceneObject& figure, float depth, float seconds);

private:
    void BelongTo(SceneObject& figure);

    Ref<SceneObject> m_figure, m_spine, m_chest;
    float m_depth = 0.0f;
    float m_seconds = 0.0f; // seconds since the breath became visible
};

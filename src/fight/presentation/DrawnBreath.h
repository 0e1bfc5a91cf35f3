// The breath of a fighter whose clip has ended, as while lying on the mat. Without it, the figure looks frozen.
#pragma once

#include "engine/base/Ref.h"

class SceneObject;

class DrawnBreath
{
public:
    /// Call once a frame, after the clip has posed the figure.
    void Draw(SceneObject& figure, bool hasEnded, float seconds);

private:
    void BelongTo(SceneObject& figure);

    Ref<SceneObject> m_figure, m_spine, m_chest;
    float m_share = 0.0f;
    float m_seconds = 0.0f; // since the clip has ended
};

// A bolt that jitters between two points. The line that draws it belongs to the same object.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class Electric : public Component
{
public:
    Vec3 pointA{0.0f};
    Vec3 pointB{0.0f};
    float timerTimeOut = 0.05f; // seconds until the bolt takes another shape

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void DrawBolt();

    float m_timer = 0.0f;
};

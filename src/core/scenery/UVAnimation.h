// Moves the picture on its object sideways, without end.
// At rest: a layout that uses this component.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class UVAnimation : public Component
{
public:
    float _OffsetSpeed = 5.0f; // how far the picture moves per second, as a multiple of its width
    Vec2 m_Offset{1.0f};

    void Describe(Fields& f) override;
    void OnFrame() override;
};

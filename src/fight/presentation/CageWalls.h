// The cage around a ring. A wall between the camera and the ring isn't drawn, and one before the big screen is faint
// while there are words to read.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <array>

class CageWalls final : public Component
{
public:
    void Describe(Fields& f) override;
    int ExecutionOrder() const override { return 1; } // later than ViewKeeper, which moves the camera for drawing
    void OnLateFrame() override;
    void OnDeactivated() override { m_draw.Disconnect(); }

private:
    void OpenTowards(Vec3 eye);

    std::array<float, 3> m_opacity{1.0f, 1.0f, 1.0f}; // opacity of each wall
    Connection m_draw;
};

// The cage around a ring. A wall between the camera and the ring isn't drawn, and one before the big screen is faint
// while there are words to read.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"

#include <array>

class CageWalls final : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_picture = {}; }

private:
    void OpenTowards(Vec3 eye);

    std::array<float, 3> m_opacity{1.0f, 1.0f, 1.0f}; // opacity of each wall
    ForPicture m_picture;
};

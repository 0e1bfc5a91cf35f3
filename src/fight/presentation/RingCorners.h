// The posts and pads in the corners of the ring. A corner that hides a fighter from the camera fades away, and one that
// is so close that it would fill the picture isn't drawn.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"

#include <array>

class MeshRenderer;

class RingCorners final : public Component
{
public:
    void OnCreated() override;
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_picture = {}; }

private:
    struct Corner
    {
        std::array<Ref<MeshRenderer>, 2> parts; // the post and its pads
        float opacity = 1.0f;
    };
    void OpenTowards(Vec3 eye);

    std::array<Corner, 4> m_corners;
    ForPicture m_picture;
};

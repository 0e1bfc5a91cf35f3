// A taut rope between two points of its object's space, drawn as a tube. It gives way when pushed, and swings back.
#pragma once

#include "engine/render/models/MeshRenderer.h"

#include <array>

class Rope : public MeshRenderer
{
public:
    Vec3 start{0.0f};
    Vec3 end{1.0f, 0.0f, 0.0f};
    float radius = 0.024f;

    void Describe(Fields& f) override;
    void OnFrame() override;
    void AddTo(SceneView& view) override;

    /// Hits the rope near a point of the world, with a speed in metres a second.
    void Push(Vec3 worldPoint, Vec3 velocity);
    /// Bends the rope through that point for this frame, for a wrestler who leans on it.
    void Hold(Vec3 worldPoint);

private:
    /// A standing wave: what the rope's movement is made of.
    struct Wave
    {
        Vec3 offset{0.0f};
        Vec3 velocity{0.0f};
    };
    float PartAt(Vec3 localPoint) const;
    Vec3 PointAt(float part) const;
    void Shape();

    std::array<Wave, 4> m_waves;
    bool m_isHeld = false;
    bool m_isMoving = true; // whether the rope swings, so that its mesh must be updated
    Vec3 m_drawnStart{0.0f}, m_drawnEnd{0.0f};
};

// Makes a popup only as large as its contents need. Its layout gives the largest size. Popups with lists have a
// FittedFrame instead.
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

class Widget;

class SnugFrame : public Component
{
public:
    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    /// One of the things in the frame, at its place in a frame of the full size.
    struct Part
    {
        Vec4 bounds; // left, bottom, right, top
        // how its sides move with those of the frame: 0 with the left or lower one, 1 with the other, 0.5 with neither
        Vec2 lowHold, highHold;
    };
    Widget* Banner() const;
    std::vector<SceneObject*> Things() const;
    std::vector<Part> Parts() const;
    /// By how much the contents allow the frame to be smaller along this axis, and how far its middle must move then.
    Vec2 SpareRoomAlong(const std::vector<Part>& parts, int axis) const;
    void Fit(Vec2 closed, float raised);

    Vec2 m_full{0.0f};     // the size that the layout gives
    Vec2 m_closed{0.0f};   // by how much the frame is smaller now
    float m_raised = 0.0f; // by how much everything in the frame's middle is higher
    int m_bannerWidth = 0; // the banner's full width
    int m_frames = 0;
    size_t m_partCount = 0;
};

// A group of widgets that are drawn together. It has a depth among all groups, an alpha, and optionally a clip.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <array>

class DrawGroup : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    /// The depth among all groups of the screen: higher groups lie in front of all widgets of lower ones.
    int Depth() const { return m_depth; }
    void SetDepth(int depth);
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);
    /// Returns the group's alpha times that of all widgets and draw groups above it in the tree.
    float FinalAlpha() const;

    /// Whether the group hides what lies outside its clip. A group inside another one shows only what both show.
    bool IsClipping() const { return m_isClipping; }
    void SetClipping(bool isClipping);
    /// Centre and size of the clip, the rectangle outside which nothing of the group is seen. It is in the object's
    /// space; ClipOffset isn't added yet.
    Vec4 BaseClip() const { return m_baseClip; }
    void SetBaseClip(Vec4 centerAndSize);
    Vec2 ClipOffset() const { return m_clipOffset; }
    void SetClipOffset(Vec2 offset);
    /// Width of the strips along the edges of the clip (the visible rectangle) in which widgets fade out. It has the
    /// same unit as the size of widgets.
    Vec2 ClipSoftness() const { return m_clipSoftness; }
    /// The clip relative to the group's object, the offset included: left, bottom, right, top.
    Vec4 ClipBounds() const;
    /// The corners of the visible area (bottom left, top left, top right, bottom right): the clip, or the screen for a
    /// group without one.
    std::array<Vec3, 4> WorldCorners() const;
    /// Whether the point is inside the group's clip and those of all groups around it.
    bool Shows(Vec3 worldPoint) const;
    Event<DrawGroup&> clipMoved;

    /// Call this after setting members directly, without their setters.
    void MarkChanged();

private:
    int m_depth = 0;
    float m_alpha = 1.0f;
    bool m_isClipping = false;
    Vec4 m_baseClip{0.0f, 0.0f, 300.0f, 200.0f};
    Vec2 m_clipOffset{0.0f};
    Vec2 m_clipSoftness{4.0f};
};

// A rectangle on the screen with a size, a place in the drawing order and a colour: the base of all that is drawn.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <array>

class DrawGroup;
struct CanvasBatch;

enum class Pivot : int
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight
};
const EnumTable& NamesOf(Pivot);
/// 0..1 from the left and from the bottom.
Vec2 PivotOffset(Pivot pivot);

/// One side of a widget, kept at a place of another object's rectangle.
struct Anchor
{
    Ref<SceneObject> target; // absent: the side is free
    float relative = 0.0f;   // 0 is the target's left or bottom, 1 its right or top
    int absolute = 0;        // units from there
    void Describe(Fields& f);
};

class Widget : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    virtual void SetSize(int width, int height);
    Pivot GetPivot() const { return m_pivot; }
    void SetPivot(Pivot pivot);
    Color GetColor() const { return m_color; }
    virtual void SetColor(Color color);
    float Alpha() const { return m_color.a; }
    void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }
    /// Its own alpha times that of all widgets and draw groups above it.
    float FinalAlpha() const;
    /// Within its draw group; higher ones lie in front.
    int Depth() const { return m_depth; }
    void SetDepth(int depth);
    DrawGroup* Group() const;

    Anchor leftAnchor, rightAnchor, bottomAnchor, topAnchor;
    bool IsAnchored() const;
    void ResetAnchors();
    void UpdateAnchors();

    /// Relative to its object: left, bottom, right, top.
    Vec4 LocalBounds() const;
    /// Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;

    /// Keeps the touch area of its object as large as itself.
    bool resizesTouchArea = false;
    void ResizeTouchArea();

    /// Something that shows has changed.
    void MarkChanged();
    /// Adds its quads in its object's space; the group colours, clips and places them.
    virtual void Fill(std::vector<CanvasBatch>& batches) {}

protected:
    int m_width = 100;
    int m_height = 100;
    Pivot m_pivot = Pivot::Center;
    Color m_color;
    int m_depth = 0;
    bool m_hasChanged = true;
};

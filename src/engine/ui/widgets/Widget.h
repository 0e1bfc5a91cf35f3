// A rectangle on the screen with a size, a depth and a colour: the base of everything that is drawn there. Its object
// owns it; its draw group, or else the screen, draws it.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Fields.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/drawing/WidgetQuads.h"

#include <array>

class DrawGroup;

NAMED_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
/// Returns the pivot's position in a widget, as fractions of its size from the left and from the bottom.
Vec2 PivotOffset(Pivot pivot);

/// Keeps one side of a widget at a position in another object's rectangle: that of a widget, the clip of a draw group,
/// or the whole screen for the object named "UICamera". Any other object counts as a point.
struct Anchor
{
    Ref<SceneObject> target; // object to which the side is anchored; absent: the side is free
    float relative = 0.0f;   // 0 is the target's left or bottom, 1 its right or top
    int absolute = 0;        // distance of the side from the position that `relative` gives, in units
    void Describe(Fields& f);
};

class Widget : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

    int Width() const { return Settled().m_width; }
    int Height() const { return Settled().m_height; }
    virtual void SetSize(int width, int height);
    void SetWidth(int width) { SetSize(width, Height()); }
    void SetHeight(int height) { SetSize(Width(), height); }
    Pivot GetPivot() const { return m_pivot; }
    /// Sets the pivot. The widget's object stays where it is, and the widget's rectangle moves.
    void SetPivot(Pivot pivot);

    Color GetColor() const { return m_color; }
    virtual void SetColor(Color color);
    /// Sets how bright the widget is. Below 1, it is darker than its colour, which doesn't change.
    void SetLight(float light) { Change(m_light, light); }
    float Alpha() const { return m_color.a; }
    void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }
    /// Returns the widget's alpha times that of all widgets and draw groups above it in the tree.
    float FinalAlpha() const;
    /// The product of the alphas of all widgets and draw groups on an object and above it.
    static float AlphaUnder(const SceneObject* object);
    /// A gradient from the top colour to the bottom one, by which the widget's own colour is multiplied; labels apply
    /// it to every line.
    bool HasGradient() const { return m_hasGradient; } // for tests
    void SetGradient(bool isOn);
    void SetGradient(Color top, Color bottom);
    Color GradientTop() const { return m_gradientTop; }       // At rest: nothing calls this yet
    Color GradientBottom() const { return m_gradientBottom; } // At rest: nothing calls this yet

    /// Order within the draw group: widgets with a higher depth lie in front; among equal ones, the one that comes
    /// later in the tree.
    int Depth() const { return m_depth; }
    void SetDepth(int depth);
    /// The nearest draw group at or above the widget's object; null if there is none.
    DrawGroup* Group() const;

    Anchor leftAnchor, rightAnchor, bottomAnchor, topAnchor;
    // anchors set only the size; other code sets the position, as for screens that slide in and out
    bool anchorsOnlySize = false;
    bool IsAnchored() const;
    /// Removes all four anchors. If one side of an axis is anchored, the widget moves with it; if both are, it
    /// stretches. If both are anchored at the same position, the pivot stays there, whatever the widget's size.
    void ClearAnchors(); // At rest: nothing calls this yet
    /// Moves and sizes the widget by its anchors now; false if nothing changes.
    bool UpdateAnchors();
    /// Like UpdateAnchors, but only if a target has changed since the last time, so that code and tweens may move the
    /// widget in between. It runs when the widget becomes active and before each frame is drawn.
    bool FollowAnchors();

    /// The widget's rectangle relative to its object: left, bottom, right, top.
    Vec4 LocalBounds() const;
    /// The widget's corners in the world: bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;

    /// Keeps the touch area of the widget's object as large as the widget.
    bool resizesTouchArea = false;
    void ResizeTouchArea();

    /// Marks a visible change. Call it after setting members directly, without their setters.
    virtual void MarkChanged() { m_hasChanged = true; }
    /// Adds the widget's quads in its object's space, without any alpha, which is applied later.
    virtual void Fill(WidgetQuads& quads) {}

protected:
    /// For setters: marks the change, if there is one.
    template <class T, class V> void Change(T& member, V&& value)
    {
        if (member == value) return;
        member = std::forward<V>(value);
        MarkChanged();
    }
    /// For widgets whose size follows their content: updates the size.
    virtual void SettleSize() {}
    const Widget& Settled() const
    {
        if (m_isSizePending) const_cast<Widget*>(this)->SettleSize();
        return *this;
    }
    /// Returns the colour as the widget shows it at a height from 0 to 1: with its light and its gradient.
    Color ShadeAt(Color color, float height) const;

    int m_width = 100;
    int m_height = 100;
    Pivot m_pivot = Pivot::Center;
    Color m_color;
    float m_light = 1.0f;
    int m_depth = 0;
    bool m_hasGradient = false;
    Color m_gradientTop;
    Color m_gradientBottom{0.7f, 0.7f, 0.7f, 1.0f};
    bool m_isSizePending = false;

private:
    friend class DrawList;
    /// Where the anchored sides belong in the parent's space: left, bottom, right, top.
    Vec4 SidesByAnchors() const;
    bool Place(Vec4 sides);

    bool m_wasPlaced = false;
    Vec4 m_placedSides{0.0f};
    bool m_hasChanged = true;
    WidgetQuads m_quads;    // the quads of the last Fill
    size_t m_listIndex = 0; // index in the draw list, while the widget is active
};

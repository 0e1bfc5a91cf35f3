// Shows a part of its content through a window, outside of which the draw group on the same object draws nothing.
// Scrolling moves this object, and moves the window the other way on it, so that the window stays in place on the
// screen. The player can drag the content by any widget below this object in the tree.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Event.h"
#include "engine/ui/widgets/Widget.h"

class DrawGroup;
class ScrollBar;

NAMED_ENUM(ScrollMovement, Horizontal, Vertical, Unrestricted,
           Custom // the player can't drag the content; only code moves it
)

NAMED_ENUM(ScrollEffect, None, Momentum, MomentumAndSpring)

class ScrollView : public Component
{
public:
    ScrollMovement movement = ScrollMovement::Vertical;
    ScrollEffect dragEffect = ScrollEffect::MomentumAndSpring;
    bool restrictWithinPanel = true; // content that was dragged too far springs back
    bool disableDragIfFits = true;   // content that fits can't be dragged
    bool fillsParent = false;        // whether the visible area is as large as the widget around the scroll view
    Pivot contentPivot = Pivot::Top; // where the content lies after a reset
    Ref<ScrollBar> horizontalBar;
    Ref<ScrollBar> verticalBar;

    Event<> dragStarted;
    Event<> dragEnded;
    Event<> stopped; // raised after a drag, once momentum and spring have ended

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDeactivated() override;

    /// The draw group that clips the content.
    DrawGroup& Panel() const;
    /// Returns the bounds of all active widgets below, in the object's space: left, bottom, right, top.
    Vec4 Bounds() const;
    /// Sets the bounds of the whole content. A list needs this if it shows many entries with only a few rows, which it
    /// uses again and again: the bounds of these rows would be too small. Absent: the bounds are measured again.
    void SetWholeContent(std::optional<Vec4> bounds);
    /// Measures the content again at the next use; this also happens every frame.
    void InvalidateBounds() { m_boundsFrame = -1; }

    /// Scrolls to where the content begins.
    void ResetPosition();
    /// Moves content back that was moved too far, with a spring or at once. False if it wasn't too far.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Moves the content by this distance in units; the window stays.
    void MoveRelative(Vec3 units);
    /// How far the content is scrolled: 0 shows its left or top end, 1 its right or bottom end.
    Vec2 Progress() const;
    void SetProgress(Vec2 progress);
    /// Scrolls just as far as needed to show all of a rectangle in the object's space.
    void Reveal(Vec4 rectangle);
    /// Ends momentum and spring.
    void StopMoving();

    /// Whether that direction is enabled and there is more content than room.
    bool CanScroll(bool horizontal) const;
    bool CanScroll() const { return CanScroll(true) || CanScroll(false); }
    /// Scrolls by a distance in screen pixels, and returns the rest that was left at the end of the content.
    Vec2 ScrollBy(Vec2 pixels);
    ScrollView* ParentScrollView() const;
    /// Whether that point of the screen lies in the visible area.
    bool Contains(Vec2 screenPoint) const;

    // The next two functions tell the view what the finger that holds it does. `pixels` are those of the screen.
    void Press(bool isPressed);
    void Drag(Vec2 pixels);
    bool IsDragging() const { return m_isDragging; }
    /// Whether the content is still gliding.
    bool IsMoving() const;

    /// The active views, the oldest first.
    static const std::vector<ScrollView*>& All();

private:
    bool MayMove(bool horizontal) const;
    Vec2 ToUnits(Vec2 pixels) const;
    /// How far the content would have to move to fill its window again.
    Vec2 Excess() const;
    void Glide(float seconds);
    void FitParent();
    void UpdateBars();

    Vec2 m_velocity{0.0f}; // speed at which the content glides on, in units a second
    Vec2 m_dragged{0.0f};  // how far the content was dragged since the last frame
    bool m_isPressed = false;
    bool m_isDragging = false;
    bool m_hasMoved = false;
    bool m_isSettling = false;
    std::optional<Vec4> m_wholeContent;
    mutable Vec4 m_bounds{0.0f};
    mutable int m_boundsFrame = -1;
};

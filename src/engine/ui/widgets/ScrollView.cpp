/*
 * Scrolls content by moving this object and shifting the clip offset of its draw group the other
 * way. Input comes in through Press and Drag or through ScrollBy. Each frame, OnFrame fits the
 * window, turns the dragged distance into a speed, lets released content glide and updates the
 * bars. Excess measures how far the content lies out of place, and RestrictWithinBounds uses it to
 * bring the content back. The bounds are cached for a frame, so code that changes the content and
 * measures it in the same frame must call InvalidateBounds first.
 */
#include "engine/ui/widgets/ScrollView.h"

#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Spring.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/ScrollBar.h"
#include "engine/ui/widgets/Table.h"
#include "engine/ui/widgets/UiBounds.h"

#include <algorithm>
#include <cmath>

static std::vector<ScrollView*>& ScrollViews()
{
    // Created at first use and not deleted, so that views which are deactivated while the program
    // ends can still take themselves off the list.
    static auto* active = new std::vector<ScrollView*>;
    return *active;
}
const std::vector<ScrollView*>& ScrollView::All() { return ScrollViews(); }

void ScrollView::Describe(Fields& f)
{
    MEMBERS(f, movement, dragEffect, restrictWithinPanel, disableDragIfFits, fillsParent, contentPivot, horizontalBar,
            verticalBar);
    SKIPPED(f, dragStarted, dragEnded, stopped, m_velocity, m_dragged, m_isPressed, m_isDragging, m_hasMoved,
            m_isSettling, m_wholeContent, m_bounds, m_boundsFrame);
}

void ScrollView::OnCreated()
{
    // Panel() returns a reference, so the object needs a draw group before the other methods run.
    auto& panel = Object().GetOrAdd<DrawGroup>();
    panel.SetClipping(true);
}

void ScrollView::OnActivated()
{
    ScrollViews().push_back(this);
    FitParent();
}

/// Lays out the lists in the content, then shows the content from its beginning, unless it was moved already.
void ScrollView::OnStarted()
{
    // A table would otherwise wait for its own OnFrame, and ResetPosition would measure children
    // that are not in place yet.
    for (Table* table : Object().GetAllInChildren<Table>())
        if (table->IsEnabled()) table->Reposition();
    for (Grid* grid : Object().GetAllInChildren<Grid>())
        if (grid->IsEnabled()) grid->Reposition();
    if (!m_hasMoved && !Spring::IsRunning(Object())) ResetPosition();
}

/// Stops the content. If the player has dragged it beyond its end, it is back in place when the view shows again.
void ScrollView::OnDeactivated()
{
    std::erase(ScrollViews(), this);
    StopMoving();
    // A later Press(false) returns at once because m_isPressed is cleared here, so settling is
    // noted now. Glide then brings the content back when frames run again.
    m_isSettling |= m_isPressed;
    m_isPressed = m_isDragging = false;
}

DrawGroup& ScrollView::Panel() const { return *Ref<DrawGroup>(Get<DrawGroup>()); }

// --- The content

Vec4 ScrollView::Bounds() const
{
    if (m_wholeContent) return *m_wholeContent;
    // The bounds are in this object's space, so scrolling, which moves the object itself, does not
    // make the cached value wrong.
    if (m_boundsFrame != Time::FrameCount()) {
        m_bounds = UiBounds::OfChildren(Object());
        m_boundsFrame = Time::FrameCount();
    }
    return m_bounds;
}

void ScrollView::SetWholeContent(std::optional<Vec4> bounds) { m_wholeContent = bounds; }

/// Returns the part of the scroll view in which content is fully visible, without the soft edges at which it fades out.
static Vec4 VisiblePart(const DrawGroup& panel)
{
    Vec4 clip = panel.ClipBounds();
    Vec2 soft = panel.ClipSoftness();
    return {clip.x + soft.x, clip.y + soft.y, clip.z - soft.x, clip.w - soft.y};
}

static float Size(Vec4 bounds, int axis) { return bounds[axis + 2] - bounds[axis]; }

/// Content that doesn't fit is shown from its beginning.
void ScrollView::ResetPosition()
{
    InvalidateBounds();
    StopMoving();
    Vec4 bounds = Bounds(), window = VisiblePart(Panel());
    // Without content there is nothing to align. At a scale of 1, this move brings the clip offset
    // back to zero.
    if (bounds == Vec4(0.0f)) {
        MoveRelative(Vec3(Panel().ClipOffset(), 0.0f));
        return;
    }
    Vec2 pivot = PivotOffset(contentPivot);
    // The left and the top end, since y grows upwards.
    constexpr Vec2 beginning{0.0f, 1.0f};
    const Vec4 whole = Panel().ClipBounds(); // the window with its soft edges
    Vec3 move(0.0f);
    for (int axis = 0; axis < 2; ++axis) {
        const float rest = Size(window, axis) - Size(bounds, axis);
        // Content that reaches only into the soft edges still counts as fitting and follows the
        // pivot.
        const bool fits = Size(bounds, axis) <= Size(whole, axis);
        // With a window from 0 to 100 and content from -300 to 0, rest is -200, and the vertical
        // move is 0 - 200 + 300 = 100: the content's top meets the window's top.
        if (MayMove(axis == 0)) move[axis] = window[axis] + (fits ? pivot : beginning)[axis] * rest - bounds[axis];
    }
    MoveRelative(move);
}

Vec2 ScrollView::Excess() const
{
    Vec4 bounds = Bounds(), window = VisiblePart(Panel());
    Vec2 pivot = PivotOffset(contentPivot);
    Vec2 excess(0.0f);
    if (bounds == Vec4(0.0f)) return excess;
    for (int axis = 0; axis < 2; ++axis) {
        float room = Size(window, axis) - Size(bounds, axis);
        if (!MayMove(axis == 0)) continue;
        // Content that fits belongs at its pivot, and any distance from there is excess. Larger
        // content has excess only where it leaves a gap: with a window from 0 to 100 and content
        // from -250 to 50, the gap at the top gives 50. Content that covers the window gives 0.
        if (room >= 0.0f)
            excess[axis] = window[axis] + pivot[axis] * room - bounds[axis];
        else if (bounds[axis] > window[axis])
            excess[axis] = window[axis] - bounds[axis];
        else if (bounds[axis + 2] < window[axis + 2])
            excess[axis] = window[axis + 2] - bounds[axis + 2];
    }
    return excess;
}

bool ScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
{
    constexpr float tolerance = 0.1f;
    constexpr float springStrength = 13.0f;
    Vec2 excess = Excess() * Vec2(horizontal, vertical);
    // Small remains count as in place; Glide needs this result to come to an end.
    if (glm::length(excess) < tolerance) return false;
    if (instant)
        MoveRelative(Vec3(excess, 0.0f));
    else
        Spring::Begin(Object(), Object().LocalPosition() + Vec3(excess, 0.0f), springStrength);
    return true;
}

void ScrollView::MoveRelative(Vec3 units)
{
    // Returns before m_hasMoved is set, so that a move by nothing does not keep OnStarted from
    // showing the beginning.
    if (units == Vec3(0.0f)) return;
    m_hasMoved = true;
    Object().SetLocalPosition(Object().LocalPosition() + units);
    DrawGroup& panel = Panel();
    // The position is in the parent's space but the clip offset is in this object's, hence the
    // division: at a scale of 2, a move by 10 shifts the window by 5.
    panel.SetClipOffset(panel.ClipOffset() - Vec2(units) / Vec2(Object().LocalScale()));
}

Vec2 ScrollView::Progress() const
{
    Vec4 bounds = Bounds(), window = VisiblePart(Panel());
    Vec2 progress(0.0f);
    float wide = Size(bounds, 0) - Size(window, 0), high = Size(bounds, 1) - Size(window, 1);
    // Content that fits has no overhang to divide by and stays at 0.
    if (wide > 0.0f) progress.x = std::clamp((window.x - bounds.x) / wide, 0.0f, 1.0f);
    if (high > 0.0f) progress.y = std::clamp((bounds.w - window.w) / high, 0.0f, 1.0f);
    return progress;
}

void ScrollView::SetProgress(Vec2 progress)
{
    StopMoving();
    Vec4 bounds = Bounds(), window = VisiblePart(Panel());
    Vec3 move(0.0f);
    // Solves the formula of Progress for the distance to move. Vertically, an overhang of 200 and
    // a progress of 0.5 put the content's top 100 above the window's top. A direction that can't
    // scroll keeps its place.
    if (CanScroll(true)) move.x = window.x - bounds.x - progress.x * (Size(bounds, 0) - Size(window, 0));
    if (CanScroll(false)) move.y = window.w - bounds.w + progress.y * (Size(bounds, 1) - Size(window, 1));
    MoveRelative(move);
}

void ScrollView::Reveal(Vec4 rectangle)
{
    const Vec4 window = VisiblePart(Panel());
    // The outer max and min decide for a rectangle larger than the window: its left and top edges
    // win. With a window from 0 to 100, a rectangle from 80 to 130 moves by -30, but one from 0 to
    // 150 stays.
    Vec3 move(std::max(std::min(0.0f, window.z - rectangle.z), window.x - rectangle.x),
              std::min(std::max(0.0f, window.y - rectangle.y), window.w - rectangle.w), 0.0f);
    move *= Vec3(CanScroll(true), CanScroll(false), 0.0f);
    if (move == Vec3(0.0f)) return;
    StopMoving();
    MoveRelative(move);
    if (restrictWithinPanel) RestrictWithinBounds(true, CanScroll(true), CanScroll(false));
}

void ScrollView::FitParent()
{
    SceneObject* parent = Object().Parent();
    auto* area = fillsParent && parent ? parent->Get<Widget>() : nullptr;
    if (!area) return;
    DrawGroup& panel = Panel();
    Vec4 bounds = area->LocalBounds();
    // MoveRelative changes position and clip offset in opposite directions, so at a scale of 1
    // their sum does not depend on how far the content is scrolled.
    Vec2 rest = Vec2(Object().LocalPosition()) + panel.ClipOffset();
    Vec4 clip((bounds.x + bounds.z) * 0.5f - rest.x, (bounds.y + bounds.w) * 0.5f - rest.y, Size(bounds, 0),
              Size(bounds, 1));
    // OnFrame comes here every frame; an unchanged window ends the work before the content is
    // touched.
    if (clip == panel.BaseClip()) return;
    constexpr float nothing = 0.001f;
    // Has to be read before SetBaseClip, which changes the window that Progress measures against.
    const bool showsBeginning = glm::length(Progress() * Vec2(MayMove(true), MayMove(false))) < nothing;
    panel.SetBaseClip(clip);
    // makes this object's widget as large as the visible part, since the content is anchored to it
    if (auto* own = Get<Widget>()) own->SetSize(area->Width(), area->Height());
    // Moving content is left alone, since SetProgress would stop its glide or spring.
    if (!m_hasMoved || !restrictWithinPanel || IsMoving()) return;
    // moves content that is anchored to the visible part
    for (Widget* content : Object().GetAllInChildren<Widget>()) content->FollowAnchors();
    // Following the anchors may have changed the widgets after the bounds were measured in this
    // frame.
    InvalidateBounds();
    // if the player saw the beginning of the content, scrolls back to it, since a smaller view would cut it off
    if (showsBeginning) SetProgress(Vec2(0.0f));
    RestrictWithinBounds(true);
}

// --- Moving it by hand

bool ScrollView::MayMove(bool horizontal) const
{
    // Custom equals none of these values, so it blocks both directions.
    return movement == ScrollMovement::Unrestricted ||
           movement == (horizontal ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
}

bool ScrollView::CanScroll(bool horizontal) const
{
    constexpr float leastOverhang = 1.0f;
    int axis = horizontal ? 0 : 1;
    // An overhang of up to one unit counts as fitting, so tiny differences in size don't make the
    // content scroll.
    return IsActive() && MayMove(horizontal) && Size(Bounds(), axis) > Size(VisiblePart(Panel()), axis) + leastOverhang;
}

Vec2 ScrollView::ToUnits(Vec2 pixels) const
{
    // The difference of two points is a distance. It is converted with w = 0 below, which leaves
    // out the parent's position, because LocalPosition is measured in the parent's space.
    Vec3 world = UiRoot::ScreenToWorld(pixels) - UiRoot::ScreenToWorld(Vec2(0.0f));
    SceneObject* parent = Object().Parent();
    return parent ? Vec2(parent->WorldToLocal() * Vec4(world, 0.0f)) : Vec2(world);
}

Vec2 ScrollView::ScrollBy(Vec2 pixels)
{
    Vec2 units = ToUnits(pixels) * Vec2(CanScroll(true), CanScroll(false));
    // Nothing can move, so the caller gets the whole distance back and a running glide is not
    // stopped.
    if (glm::length(units) < 1e-5f) return pixels;
    Vec2 before(Object().LocalPosition());
    StopMoving();
    MoveRelative(Vec3(units, 0.0f));
    if (restrictWithinPanel) RestrictWithinBounds(true, CanScroll(true), CanScroll(false));
    // Measured after the restriction, so it holds only what the content really moved. If 40 units
    // were asked for and 30 were possible, a quarter of the pixels is returned.
    Vec2 moved = Vec2(Object().LocalPosition()) - before;
    for (int axis = 0; axis < 2; ++axis)
        if (std::abs(units[axis]) > 1e-5f) pixels[axis] *= 1.0f - std::clamp(moved[axis] / units[axis], 0.0f, 1.0f);
    return pixels;
}

ScrollView* ScrollView::ParentScrollView() const
{
    SceneObject* parent = Object().Parent();
    return parent ? parent->GetInParents<ScrollView>() : nullptr;
}

bool ScrollView::Contains(Vec2 screenPoint) const
{
    Vec3 point = Object().ToLocal(UiRoot::ScreenToWorld(screenPoint));
    Vec4 clip = Panel().ClipBounds();
    return point.x >= clip.x && point.y >= clip.y && point.x <= clip.z && point.y <= clip.w;
}

void ScrollView::Press(bool isPressed)
{
    if (m_isPressed == isPressed) return;
    m_isPressed = isPressed;
    m_dragged = Vec2(0.0f);
    if (isPressed) {
        // A press catches content that is still gliding.
        StopMoving();
        return;
    }
    // A press without a drag settles too, so stopped follows it as well, while dragEnded is raised
    // only after a drag.
    m_isSettling = true;
    if (dragEffect == ScrollEffect::None) m_velocity = Vec2(0.0f);
    // The flag is cleared before the event, so listeners already see IsDragging() as false.
    if (std::exchange(m_isDragging, false)) dragEnded.Raise();
}

void ScrollView::Drag(Vec2 pixels)
{
    constexpr float resistance = 0.5f; // how far the content follows a drag beyond its end, as a part of the drag
    if (!m_isPressed || !IsActive()) return;
    Vec2 units = ToUnits(pixels);
    for (int axis = 0; axis < 2; ++axis)
        if (!MayMove(axis == 0) || (disableDragIfFits && !CanScroll(axis == 0))) units[axis] = 0.0f;
    if (!std::exchange(m_isDragging, true)) dragStarted.Raise();
    // Added before the resistance is applied, so the speed after release follows the finger and
    // not the slowed content.
    m_dragged += units;

    bool isElastic = restrictWithinPanel && dragEffect == ScrollEffect::MomentumAndSpring;
    Vec2 excess = isElastic ? Excess() : Vec2(0.0f);
    // Opposite signs mean that the drag leads further out: with an excess of 50, a drag of -10
    // moves the content by only -5, while a drag back moves it in full.
    for (int axis = 0; axis < 2; ++axis)
        if (excess[axis] * units[axis] < 0.0f) units[axis] *= resistance;
    MoveRelative(Vec3(units, 0.0f));
    if (restrictWithinPanel && !isElastic) RestrictWithinBounds(true);
}

// --- Moving by itself

bool ScrollView::IsMoving() const
{
    constexpr float slowest = 20.0f; // content that moves more slowly counts as resting, in units a second
    return glm::length(m_velocity) > slowest || Spring::IsRunning(Object());
}

void ScrollView::StopMoving()
{
    // Both have to end, since IsMoving reports either of them.
    m_velocity = Vec2(0.0f);
    Spring::Stop(Object());
}

void ScrollView::OnFrame()
{
    float seconds = Time::UnscaledDelta();
    // Comes first, so that gliding and the bars use the window of this frame.
    FitParent();
    if (m_isPressed && seconds > 0.0f) {
        // The speed is an average of the last frames, so that a finger that rests before it is lifted gives no push.
        constexpr float weightOfNewest = 0.5f;
        // Without further dragging, a speed of 400 falls to 200, 100 and 50 within three frames.
        m_velocity = glm::mix(m_velocity, m_dragged / seconds, weightOfNewest);
        m_dragged = Vec2(0.0f);
    }
    if (m_isSettling && !m_isPressed) Glide(seconds);
    UpdateBars();
}

// Runs each frame from the release until the content rests. It waits while a spring runs,
// otherwise glides while there is speed, then pulls the content back if needed, and raises stopped
// once none of this is left to do.
void ScrollView::Glide(float seconds)
{
    // how strongly gliding is slowed down, within the content and beyond its end: after 1 / slowdown seconds, about a
    // third of the speed is left
    constexpr float slowdown = 3.0f, slowdownOutside = 25.0f;
    if (Spring::IsRunning(Object())) {
        m_velocity = Vec2(0.0f);
        return;
    }
    bool isElastic = dragEffect == ScrollEffect::MomentumAndSpring;
    if (IsMoving()) {
        MoveRelative(Vec3(m_velocity * seconds, 0.0f));
        Vec2 excess = restrictWithinPanel ? Excess() : Vec2(0.0f);
        for (int axis = 0; axis < 2; ++axis) {
            bool isOutside = std::abs(excess[axis]) > 0.1f;
            if (isOutside && !isElastic) m_velocity[axis] = 0.0f;
            // The exponential makes the loss depend on time and not on the frame rate. In 0.04
            // seconds, content inside keeps about 89 percent of its speed, and content beyond its
            // end about 37 percent.
            m_velocity[axis] *= std::exp(-seconds * (isOutside ? slowdownOutside : slowdown));
        }
        if (!isElastic && restrictWithinPanel) RestrictWithinBounds(true);
        return;
    }
    m_velocity = Vec2(0.0f);
    // True means that the content was moved or a spring has begun, so stopped has to wait for a
    // later frame.
    if (restrictWithinPanel && RestrictWithinBounds(!isElastic)) return;
    m_isSettling = false;
    stopped.Raise();
}

void ScrollView::UpdateBars()
{
    if (!horizontalBar && !verticalBar) return;
    Vec4 bounds = Bounds(), window = VisiblePart(Panel());
    auto update = [&](ScrollBar& bar, int axis) {
        // A window of 100 over content of 400 gives a visible part of 0.25. The value 1 makes the
        // bar fade out.
        bar.Show(Progress()[axis], CanScroll(axis == 0) ? Size(window, axis) / Size(bounds, axis) : 1.0f);
    };
    if (horizontalBar) update(*horizontalBar, 0);
    if (verticalBar) update(*verticalBar, 1);
}

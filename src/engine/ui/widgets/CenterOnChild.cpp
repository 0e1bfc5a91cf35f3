#include "engine/ui/widgets/CenterOnChild.h"

#include "engine/base/Fields.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Spring.h"
#include "engine/ui/widgets/ScrollView.h"

#include <cmath>

void CenterOnChild::Describe(Fields& f)
{
    MEMBERS(f, springStrength, nextPageThreshold);
    SKIPPED(f, centered, m_centered, m_dragStart, m_onDragStarted, m_onDragEnded);
}

void CenterOnChild::OnActivated()
{
    ScrollView* scroll = Object().GetInParents<ScrollView>();
    if (!scroll) return;
    m_onDragStarted = scroll->dragStarted.Connect([this, scroll] { m_dragStart = scroll->Object().LocalPosition(); });
    m_onDragEnded = scroll->dragEnded.Connect([this] { TurnPage(); });
}

void CenterOnChild::OnDeactivated()
{
    m_onDragStarted = {};
    m_onDragEnded = {};
}

/// The way from the child to the middle of the window, in the space in which the scroll view moves.
static Vec3 WayToMiddle(const ScrollView& scroll, const SceneObject& child)
{
    Vec4 clip = scroll.Panel().ClipBounds();
    Vec2 middle((clip.x + clip.z) * 0.5f, (clip.y + clip.w) * 0.5f);
    Vec2 way = (middle - Vec2(scroll.Object().ToLocal(child.Position()))) * Vec2(scroll.Object().LocalScale());
    if (scroll.movement == ScrollMovement::Horizontal) way.y = 0.0f;
    if (scroll.movement == ScrollMovement::Vertical) way.x = 0.0f;
    return Vec3(way, 0.0f);
}

void CenterOnChild::CenterOn(SceneObject& child)
{
    ScrollView* scroll = Object().GetInParents<ScrollView>();
    if (!scroll) return;
    Spring::Begin(scroll->Object(), scroll->Object().LocalPosition() + WayToMiddle(*scroll, child), springStrength);
    if (m_centered == &child) return;
    m_centered = child;
    centered.Raise(child);
}

void CenterOnChild::Recenter()
{
    ScrollView* scroll = Object().GetInParents<ScrollView>();
    SceneObject* nearest = nullptr;
    float shortest = 0.0f;
    for (int i = 0; scroll && i < Object().ChildCount(); ++i) {
        SceneObject& child = Object().Child(i);
        if (!child.IsActive()) continue;
        float distance = glm::length(WayToMiddle(*scroll, child));
        if (nearest && distance >= shortest) continue;
        nearest = &child;
        shortest = distance;
    }
    if (nearest) CenterOn(*nearest);
}

void CenterOnChild::TurnPage()
{
    ScrollView* scroll = Object().GetInParents<ScrollView>();
    SceneObject* before = m_centered.Get();
    Recenter();
    if (!scroll || !before || before != m_centered.Get()) return;
    // If a drag was at least nextPageThreshold long, it turns to the neighbouring child, even if the old one is still
    // nearest to the middle.
    Vec3 dragged = scroll->Object().LocalPosition() - m_dragStart;
    bool isSideways = std::abs(dragged.x) > std::abs(dragged.y);
    // length of the drag; above 0, it leads to the following children
    float distance = isSideways ? -dragged.x : dragged.y;
    if (std::abs(distance) < nextPageThreshold) return;
    int step = distance > 0.0f ? 1 : -1;
    for (int i = before->SiblingIndex() + step; i >= 0 && i < Object().ChildCount(); i += step)
        if (Object().Child(i).IsActive()) return CenterOn(Object().Child(i));
}

#include "engine/ui/widgets/Widget.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>
#include <cmath>

Vec2 PivotOffset(Pivot pivot)
{
    int index = static_cast<int>(pivot);
    return {static_cast<float>(index % 3) * 0.5f, 1.0f - static_cast<float>(index / 3) * 0.5f};
}

void Anchor::Describe(Fields& f) { MEMBERS(f, target, relative, absolute); }

void Widget::Describe(Fields& f)
{
    f("width", m_width);
    f("height", m_height);
    f("pivot", m_pivot);
    f("color", m_color);
    f("depth", m_depth);
    f("hasGradient", m_hasGradient);
    f("gradientTop", m_gradientTop);
    f("gradientBottom", m_gradientBottom);
    MEMBERS(f, leftAnchor, rightAnchor, bottomAnchor, topAnchor, anchorsOnlySize, resizesTouchArea);
    SKIPPED(f, m_light, m_isSizePending, m_wasPlaced, m_placedSides, m_hasChanged, m_quads, m_listIndex);
}

void Widget::OnCreated()
{
    MarkChanged();
    if (resizesTouchArea) ResizeTouchArea();
}

void Widget::OnActivated()
{
    DrawList::Add(*this);
    FollowAnchors();
}

void Widget::OnDeactivated() { DrawList::Remove(*this); }

void Widget::SetSize(int width, int height)
{
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (width == m_width && height == m_height) return;
    m_width = width;
    m_height = height;
    MarkChanged();
    if (resizesTouchArea) ResizeTouchArea();
    bool isStretched = leftAnchor.target && rightAnchor.target && bottomAnchor.target && topAnchor.target;
    // the widget's centre must move, since its anchored sides stay where they are although the size has changed
    if (!isStretched) m_wasPlaced = false;
}

void Widget::SetPivot(Pivot pivot)
{
    if (pivot == m_pivot) return;
    m_pivot = pivot;
    MarkChanged();
    if (resizesTouchArea) ResizeTouchArea();
}

void Widget::SetColor(Color color)
{
    // Alpha is applied to finished quads, so that fades cost next to nothing.
    bool isOnlyAlpha = color.WithAlpha(m_color.a) == m_color;
    m_color = color;
    if (!isOnlyAlpha) m_hasChanged = true;
}

float Widget::AlphaUnder(const SceneObject* object)
{
    float alpha = 1.0f;
    for (; object; object = object->Parent()) {
        if (const Widget* widget = object->Get<Widget>()) alpha *= widget->Alpha();
        if (const DrawGroup* group = object->Get<DrawGroup>()) alpha *= group->Alpha();
    }
    return alpha;
}

float Widget::FinalAlpha() const
{
    const DrawGroup* group = Object().Get<DrawGroup>();
    return Alpha() * (group ? group->FinalAlpha() : AlphaUnder(Object().Parent()));
}

void Widget::SetGradient(bool isOn)
{
    if (m_hasGradient != isOn) m_hasChanged = true;
    m_hasGradient = isOn;
}

void Widget::SetGradient(Color top, Color bottom)
{
    if (m_hasGradient && top == m_gradientTop && bottom == m_gradientBottom) return;
    m_hasGradient = m_hasChanged = true;
    m_gradientTop = top;
    m_gradientBottom = bottom;
}

Color Widget::ShadeAt(Color color, float height) const
{
    color = color * Color{m_light, m_light, m_light, 1.0f};
    if (!m_hasGradient) return color;
    return color * Color::Blend(m_gradientBottom, m_gradientTop, std::clamp(height, 0.0f, 1.0f));
}

void Widget::SetDepth(int depth)
{
    if (depth == m_depth) return;
    m_depth = depth;
    DrawList::MarkOrderChanged();
}

DrawGroup* Widget::Group() const { return Object().GetInParents<DrawGroup>(); }

Vec4 Widget::LocalBounds() const
{
    Vec2 size(static_cast<float>(Width()), static_cast<float>(Height()));
    Vec2 low = -PivotOffset(m_pivot) * size;
    return {low.x, low.y, low.x + size.x, low.y + size.y};
}

std::array<Vec3, 4> Widget::WorldCorners() const
{
    Vec4 bounds = LocalBounds();
    const Mat4& toWorld = Object().LocalToWorld();
    auto corner = [&](float x, float y) { return Vec3(toWorld * Vec4(x, y, 0.0f, 1.0f)); };
    return {corner(bounds.x, bounds.y), corner(bounds.x, bounds.w), corner(bounds.z, bounds.w),
            corner(bounds.z, bounds.y)};
}

void Widget::ResizeTouchArea()
{
    TouchArea* area = Object().Get<TouchArea>();
    if (!area) return;
    Vec4 bounds = LocalBounds();
    area->center = {(bounds.x + bounds.z) * 0.5f, (bounds.y + bounds.w) * 0.5f};
    area->size = {bounds.z - bounds.x, bounds.w - bounds.y};
}

// --- Anchors

bool Widget::IsAnchored() const
{
    return leftAnchor.target || rightAnchor.target || bottomAnchor.target || topAnchor.target;
}

void Widget::ClearAnchors() { leftAnchor = rightAnchor = bottomAnchor = topAnchor = {}; }

/// The target's rectangle in its own space.
static Vec4 BoundsOf(const SceneObject& target)
{
    if (const Widget* widget = target.Get<Widget>()) return widget->LocalBounds();
    if (const DrawGroup* group = target.Get<DrawGroup>(); group && group->IsClipping()) return group->ClipBounds();
    if (target.Get<UiRoot>()) return Vec4(-UiRoot::Width(), -UiRoot::Height, UiRoot::Width(), UiRoot::Height) * 0.5f;
    return Vec4(0.0f);
}

/// Returns the lowest and the highest corner of the target, in the space of the widget's parent.
static Vec4 RectangleFor(const Widget& widget, const SceneObject& target)
{
    Vec4 bounds = BoundsOf(target);
    const SceneObject* parent = widget.Object().Parent();
    if (parent == &target) return bounds;
    Vec3 low = target.ToWorld({bounds.x, bounds.y, 0.0f}), high = target.ToWorld({bounds.z, bounds.w, 0.0f});
    if (parent) {
        Mat4 toParent = parent->WorldToLocal();
        low = Vec3(toParent * Vec4(low, 1.0f));
        high = Vec3(toParent * Vec4(high, 1.0f));
    }
    // sorts the corners, since either object may be mirrored
    return {glm::min(Vec2(low), Vec2(high)), glm::max(Vec2(low), Vec2(high))};
}

Vec4 Widget::SidesByAnchors() const
{
    // the target that was measured last, since most widgets anchor all sides to one target
    const SceneObject* measured = nullptr;
    Vec4 rectangle(0.0f), sides(0.0f);
    auto place = [&](const Anchor& anchor, int side) {
        const SceneObject* target = anchor.target.Get();
        if (!target) return;
        if (target != measured) rectangle = RectangleFor(*this, *target);
        measured = target;
        int axis = side % 2;
        sides[side] =
            glm::mix(rectangle[axis], rectangle[axis + 2], anchor.relative) + static_cast<float>(anchor.absolute);
    };
    place(leftAnchor, 0);
    place(bottomAnchor, 1);
    place(rightAnchor, 2);
    place(topAnchor, 3);
    return sides;
}

namespace {

/// A widget's extent along one axis, in its parent's space.
struct Span
{
    float low, size;

    void Attach(const Anchor& lowAnchor, const Anchor& highAnchor, float newLow, float newHigh, float pivot)
    {
        if (lowAnchor.target && highAnchor.target) {
            bool isPoint = lowAnchor.target == highAnchor.target && lowAnchor.relative == highAnchor.relative;
            if (!isPoint) size = newHigh - newLow;
            low = glm::mix(newLow, newHigh, pivot) - pivot * size;
        } else if (lowAnchor.target) {
            low = newLow;
        } else if (highAnchor.target) {
            low = newHigh - size;
        }
    }
};

}

bool Widget::Place(Vec4 sides)
{
    m_placedSides = sides;
    m_wasPlaced = true;
    Vec2 pivot = PivotOffset(m_pivot), size(static_cast<float>(Width()), static_cast<float>(Height()));
    Vec3 position = Object().LocalPosition();
    Span across{position.x - pivot.x * size.x, size.x}, up{position.y - pivot.y * size.y, size.y};
    across.Attach(leftAnchor, rightAnchor, sides.x, sides.z, pivot.x);
    up.Attach(bottomAnchor, topAnchor, sides.y, sides.w, pivot.y);

    int width = std::max(ToInt(std::round(across.size)), 0), height = std::max(ToInt(std::round(up.size)), 0);
    Vec3 placed(across.low + pivot.x * across.size, up.low + pivot.y * up.size, position.z);
    bool hasMoved = !anchorsOnlySize && glm::distance(placed, position) > 0.001f;
    if (!hasMoved && width == m_width && height == m_height) return false;
    SetSize(width, height);
    if (hasMoved) Object().SetLocalPosition(placed);
    return true;
}

bool Widget::UpdateAnchors() { return IsAnchored() && Place(SidesByAnchors()); }

bool Widget::FollowAnchors()
{
    if (!IsAnchored()) return false;
    Vec4 sides = SidesByAnchors();
    return (!m_wasPlaced || sides != m_placedSides) && Place(sides);
}

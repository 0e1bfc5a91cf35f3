#include "ui/framework/popups/SnugFrame.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"

#include <algorithm>

LISTED_COMPONENT(SnugFrame);

static constexpr int besideTitle = 130; // units beside the title's plate, for the cross

void SnugFrame::Describe(Fields& f) { SKIPPED(f, m_full, m_closed, m_raised, m_bannerWidth, m_frames, m_partCount); }

/// The plate behind the title; null if the popup has none.
Widget* SnugFrame::Banner() const
{
    const SceneObject* banner = Object().Find("banner");
    return banner ? banner->Get<Widget>() : nullptr;
}

void SnugFrame::OnStarted()
{
    const auto& frame = *Get<Widget>();
    m_full = Vec2(frame.Width(), frame.Height());
    if (const Widget* banner = Banner()) m_bannerWidth = banner->Width();
    if (Object().GetInChildren<ScrollView>(true)) SetEnabled(false);
}

/// Whether the object only groups others, in a rectangle as large as the frame.
static bool IsGroup(const SceneObject& object)
{
    const auto* widget = object.Get<Widget>();
    return widget && !object.Get<Sprite>() && !object.Get<Label>() && widget->leftAnchor.relative == 0.0f &&
           widget->rightAnchor.relative == 1.0f && widget->bottomAnchor.relative == 0.0f &&
           widget->topAnchor.relative == 1.0f && object.ChildCount() > 0;
}

static void AddThings(const SceneObject& around, std::vector<SceneObject*>& things)
{
    for (int i = 0; i < around.ChildCount(); ++i) {
        SceneObject& child = around.Child(i);
        if (child.Name() == "banner" || child.Name() == "buttonClose") continue;
        IsGroup(child) ? AddThings(child, things) : things.push_back(&child);
    }
}

/// Everything in the frame except its title and its cross, also what is hidden now.
std::vector<SceneObject*> SnugFrame::Things() const
{
    std::vector<SceneObject*> things;
    AddThings(Object(), things);
    return things;
}

/// The place of the label's letters, which may take much less room than the label.
static Vec4 LettersOf(const Label& label)
{
    const Vec4 room = UiBounds::InParent(label.Object());
    const Vec2 size = glm::min(label.PrintedSize(), Vec2(room.z - room.x, room.w - room.y));
    const float part = label.Align() == TextAlign::Left     ? 0.0f
                       : label.Align() == TextAlign::Right  ? 1.0f
                       : label.Align() == TextAlign::Center ? 0.5f
                                                            : PivotOffset(label.GetPivot()).x;
    const Vec2 low(glm::mix(room.x, room.z - size.x, part), 0.5f * (room.y + room.w - size.y));
    return {low, low + size};
}

std::vector<SnugFrame::Part> SnugFrame::Parts() const
{
    std::vector<Part> parts;
    for (const SceneObject* thing : Things()) {
        const auto* label = thing->Get<Label>();
        if (!thing->IsActive() || (label && label->Text().empty())) continue;
        Part part{label ? LettersOf(*label) : UiBounds::InParent(*thing), Vec2(0.5f), Vec2(0.5f)};
        if (part.bounds.z <= part.bounds.x) continue;
        const Vec3 group = Object().ToLocal(thing->Parent()->Position()); // it may lie beside the frame's middle
        part.bounds += Vec4(group.x, group.y, group.x, group.y);
        if (const auto* widget = thing->Get<Widget>(); widget && widget->IsAnchored()) {
            part.lowHold = {widget->leftAnchor.relative, widget->bottomAnchor.relative};
            part.highHold = {widget->rightAnchor.relative, widget->topAnchor.relative};
        }
        for (int axis = 0; axis < 2; ++axis) {
            part.bounds[axis] += (part.lowHold[axis] - 0.5f) * m_closed[axis];
            part.bounds[axis + 2] += (part.highHold[axis] - 0.5f) * m_closed[axis];
        }
        if (part.lowHold.y == 0.5f && part.highHold.y == 0.5f) part.bounds -= Vec4(0.0f, m_raised, 0.0f, m_raised);
        parts.push_back(part);
    }
    return parts;
}

Vec2 SnugFrame::SpareRoomAlong(const std::vector<Part>& parts, int axis) const
{
    constexpr float apart = 44.0f; // between two things
    // units that stay free at the left, below, at the right and at the top, where the title is
    constexpr Vec4 edges{70.0f, 54.0f, 70.0f, 124.0f};
    if (parts.empty()) return {};
    const float half = 0.5f * m_full[axis];
    // by how much the things in the middle may come closer to what is above or right of them, and to the other side
    float above = m_full[axis], below = m_full[axis], whole = m_full[axis];
    const auto keep = [&](float gap, float least, float lowHold, float highHold) {
        const float spare = std::max(gap - least, 0.0f), closing = highHold - lowHold;
        if (closing <= 0.0f) return;
        if (lowHold == 0.5f)
            above = std::min(above, spare * 0.5f / closing);
        else if (highHold == 0.5f)
            below = std::min(below, spare * 0.5f / closing);
        else
            whole = std::min(whole, spare / closing);
    };
    for (const Part& part : parts) {
        if (part.highHold[axis] > part.lowHold[axis]) return {}; // it fills the frame, so it may need all of it
        keep(part.bounds[axis] + half, edges[axis], 0.0f, part.lowHold[axis]);
        keep(half - part.bounds[axis + 2], edges[axis + 2], part.highHold[axis], 1.0f);
        for (const Part& next : parts) {
            const int across = 1 - axis;
            const bool areInLine =
                part.bounds[across] < next.bounds[across + 2] && next.bounds[across] < part.bounds[across + 2];
            const float gap = next.bounds[axis] - part.bounds[axis + 2];
            if (areInLine && gap >= 0.0f) keep(gap, apart, part.highHold[axis], next.lowHold[axis]);
        }
    }
    const bool mayMove = axis == 1;
    const float spare = std::min(whole, mayMove ? above + below : 2.0f * std::min(above, below));
    const float moved = mayMove ? std::clamp(0.5f * (above - below), 0.5f * spare - below, above - 0.5f * spare) : 0.0f;
    return {spare, moved};
}

/// Moves what lies in the frame's middle. Things at its edges stay there.
static void Raise(SceneObject& thing, float by)
{
    auto* widget = thing.Get<Widget>();
    if (!widget || !widget->IsAnchored()) return thing.SetLocalY(thing.LocalPosition().y + by);
    if (widget->bottomAnchor.relative != 0.5f || widget->topAnchor.relative != 0.5f) return;
    for (Anchor* anchor : {&widget->bottomAnchor, &widget->topAnchor}) anchor->absolute += ToInt(by);
}

void SnugFrame::Fit(Vec2 closed, float raised)
{
    for (SceneObject* thing : Things()) Raise(*thing, raised - m_raised);
    m_closed = closed;
    m_raised = raised;
    const Vec2 size = m_full - closed;
    Get<Widget>()->SetSize(ToInt(size.x), ToInt(size.y));
    if (auto* banner = Banner()) banner->SetWidth(std::min(m_bannerWidth, ToInt(size.x) - besideTitle));
    for (Widget* widget : Object().GetAllInChildren<Widget>(true)) widget->FollowAnchors();
}

/// Once the popup is filled, its frame only changes if things appear or disappear, or a text needs more room.
void SnugFrame::OnLateFrame()
{
    constexpr int toSettle = 3;       // frames in which grids arrange their contents
    constexpr float slanted = 110.0f; // units of the banner that have no letters
    const auto* title = Banner() ? Banner()->Object().GetInChildren<Label>() : nullptr;
    const float forTitle = title ? title->PrintedSize().x + slanted + static_cast<float>(besideTitle) : 0.0f;
    const Vec2 least(std::max(forTitle, 620.0f), 400.0f);
    const std::vector<Part> parts = Parts();
    const Vec2 across = SpareRoomAlong(parts, 0), up = SpareRoomAlong(parts, 1);
    const Vec2 closed = glm::floor(glm::clamp(Vec2(across.x, up.x), Vec2(0.0f), glm::max(m_full - least, Vec2(0.0f))));
    const bool isNew = m_frames < toSettle || parts.size() != m_partCount;
    const bool isTooSmall = closed.x < m_closed.x || closed.y < m_closed.y;
    m_frames = std::min(m_frames + 1, toSettle);
    m_partCount = parts.size();
    if ((isNew || isTooSmall) && (closed != m_closed || up.y != m_raised)) Fit(closed, glm::round(up.y));
}

#include "ui/framework/popups/FittedFrame.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/drawing/DrawGroup.h"

#include <algorithm>

LISTED_COMPONENT(FittedFrame);

void FittedFrame::Describe(Fields& f) { SKIPPED(f, m_lists, m_closed, m_settling); }

void FittedFrame::OnStarted()
{
    for (auto* list : Object().GetAllInChildren<ScrollView>(true))
        if (list->movement == ScrollMovement::Vertical && !list->ParentScrollView()) m_lists.emplace_back(list);
}

static Widget& WindowOf(const ScrollView& list) { return *list.Object().Parent()->Get<Widget>(); }

void FittedFrame::OnLateFrame()
{
    // frames for which the lists are kept at their beginning after the frame's size has changed; their contents take
    // some frames to follow
    constexpr int framesToSettle = 3;
    if (m_settling > 0) {
        --m_settling;
        for (const Ref<ScrollView>& list : m_lists) list->ResetPosition();
    }
    const int closed = std::max(m_closed + SpareRoom(), 0);
    if (closed == m_closed) return;
    RemoveGapOfHiddenLines(closed - m_closed);
    m_closed = closed;
    m_settling = framesToSettle;
}

/// Returns by how many units the popup is higher than its longest list needs; negative if it is too low. If the list is
/// empty, it still needs room for the icon and the text that replace it.
int FittedFrame::SpareRoom() const
{
    constexpr int forWords = 440;
    int spare = std::numeric_limits<int>::max();
    for (const Ref<ScrollView>& list : m_lists) {
        if (!list->Object().IsActive()) continue;
        const Vec4 bounds = list->Bounds();
        const float content = bounds.w - bounds.y, soft = list->Panel().ClipSoftness().y * 2.0f;
        const int missing =
            content > 0.0f ? ToInt(content + soft) : std::min(WindowOf(*list).Height() + m_closed, forWords);
        spare = std::min(spare, WindowOf(*list).Height() - missing);
    }
    return spare == std::numeric_limits<int>::max() ? 0 : spare;
}

void FittedFrame::RemoveGapOfHiddenLines(int units)
{
    const auto holdsList = [&](const SceneObject& part) {
        return std::ranges::any_of(m_lists, [&](const auto& list) { return list->Object().IsBelow(part); });
    };
    const ScrollView& shown = **std::ranges::find_if(m_lists, [](const auto& it) { return it->Object().IsActive(); });
    const auto& window = WindowOf(shown);
    const float half = static_cast<float>(window.Height()) * 0.5f;
    const float middle = Object().ToLocal(window.Object().Position()).y;
    for (int i = 0; i < Object().ChildCount(); ++i) {
        SceneObject& part = Object().Child(i);
        auto* widget = part.Get<Widget>();
        if (!widget || widget->IsAnchored()) continue; // an anchored widget moves with the frame by itself
        if (holdsList(part)) {
            widget->SetHeight(widget->Height() - units);
            continue;
        }
        const float away = part.LocalPosition().y - middle;
        const float way = away > half ? -0.5f : away < -half ? 0.5f : 0.0f;
        part.SetLocalPosition(part.LocalPosition() + Vec3(0.0f, way * static_cast<float>(units), 0.0f));
    }
    auto& frame = *Get<Widget>();
    frame.SetHeight(frame.Height() - units);
}

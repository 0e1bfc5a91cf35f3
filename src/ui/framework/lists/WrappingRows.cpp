#include "ui/framework/lists/WrappingRows.h"

#include "engine/base/Fields.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/framework/lists/UIScrollBarWrap.h"

#include <algorithm>
#include <cmath>

void WrappingRows::Describe(Fields& f)
{
    f("scrollView", scrollView).SetByCode();
    f("scrollbar", scrollbar).SetByCode();
    MEMBERS(f, hideInactive);
    SKIPPED(f, mChildren, scrollSize, scrollTotal, mHorizontal, m_perLine, m_rowCount, m_step, m_origin, m_moved);
}

void WrappingRows::OnDestroyed() { m_moved.Disconnect(); }

bool WrappingRows::CacheScrollView()
{
    if (!scrollView) scrollView = Object().GetInParents<ScrollView>();
    if (!scrollView) return false;
    mHorizontal = scrollView->movement == ScrollMovement::Horizontal;
    return mHorizontal || scrollView->movement == ScrollMovement::Vertical;
}

void WrappingRows::GatherPool(size_t ignored, int perLine)
{
    mChildren.clear();
    m_perLine = std::max(perLine, 1);
    for (int i = 0; i < Object().ChildCount(); ++i)
        if (!hideInactive || Object().Child(i).IsActive()) mChildren.emplace_back(Object().Child(i));
    std::ranges::sort(mChildren, {}, [](const Ref<SceneObject>& child) { return child->Name(); });
    mChildren.erase(mChildren.begin(), mChildren.begin() + static_cast<ptrdiff_t>(std::min(ignored, mChildren.size())));
    mChildren.resize(mChildren.size() - mChildren.size() % static_cast<size_t>(m_perLine));
}

void WrappingRows::ServeRows(int count, float step)
{
    m_rowCount = count;
    m_step = step;
    if (mChildren.empty()) return;
    int axis = mHorizontal ? 0 : 1;
    m_origin = mChildren[0]->LocalPosition()[axis];

    float length = std::abs(step) * static_cast<float>(count);
    scrollTotal = length - scrollSize;
    if (scrollbar) scrollbar->SetSize(length > 0.0f ? scrollSize / length : 1.0f);

    // Tells the scroll view the length of the whole list, since only a few rows exist as objects. The empty value
    // removes the length that was told before, so that Bounds() measures those objects.
    scrollView->SetWholeContent({});
    scrollView->InvalidateBounds();
    Vec4 whole = scrollView->Bounds();
    Vec2 start(scrollView->Object().ToLocal(mChildren[0]->Position()));
    float first = start[axis] - step / 2, last = first + step * static_cast<float>(count);
    whole[axis] = std::min(first, last);
    whole[axis + 2] = std::max(first, last);
    scrollView->SetWholeContent(whole);
}

void WrappingRows::FollowScrolling()
{
    WrapContent();
    m_moved = scrollView->Panel().clipMoved.Connect([this](DrawGroup& panel) {
        WrapContent();
        float moved = mHorizontal ? panel.ClipOffset().x : -panel.ClipOffset().y;
        if (scrollbar && scrollTotal > 0.0f) scrollbar->SetValue(moved / scrollTotal);
    });
}

void WrappingRows::WrapContent()
{
    int axis = mHorizontal ? 0 : 1, rows = static_cast<int>(mChildren.size()) / m_perLine;
    if (rows == 0 || m_step == 0.0f) return;
    auto corners = scrollView->Panel().WorldCorners();
    // the middle of the list's visible part, as a number of rows from the first one
    float middle = (Object().ToLocal((corners[0] + corners[2]) * 0.5f)[axis] - m_origin) / m_step;
    for (int first = 0; first < static_cast<int>(mChildren.size()); first += m_perLine) {
        float place = mChildren[static_cast<size_t>(first)]->LocalPosition()[axis];
        int row = static_cast<int>(std::lround((place - m_origin) / m_step));
        // There are only `rows` objects for all rows of the list, so each object can show every `rows`th one. Of these,
        // chooses the one that is nearest to the middle of the visible part, and moves the object there.
        auto lengths = std::lround((middle - static_cast<float>(row)) / static_cast<float>(rows));
        int wrapped = row + static_cast<int>(lengths) * rows;
        while (wrapped >= m_rowCount && wrapped - rows >= 0) wrapped -= rows;
        while (wrapped < 0) wrapped += rows;
        if (wrapped == row || wrapped >= m_rowCount) continue;
        for (int i = first; i < first + m_perLine; ++i) {
            SceneObject& child = *mChildren[static_cast<size_t>(i)];
            Vec3 position = child.LocalPosition();
            position[axis] = m_origin + m_step * static_cast<float>(wrapped);
            child.SetLocalPosition(position);
        }
        UpdateItem(first, wrapped);
    }
}

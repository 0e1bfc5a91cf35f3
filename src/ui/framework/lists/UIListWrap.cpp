/*
 * Places one object per entry along the scroll direction and leaves the reuse of objects to
 * WrappingRows, which asks for new content through UpdateItem.
 */
#include "ui/framework/lists/UIListWrap.h"

#include "engine/base/Fields.h"

void UIListWrap::Describe(Fields& f)
{
    WrappingRows::Describe(f);
    MEMBERS(f, cellSize);
    SKIPPED(f, _callback);
}

void UIListWrap::Init(int count, float windowSize, OnWrapItem callback)
{
    scrollSize = windowSize;
    _callback = std::move(callback);
    Reposition(count);
    if (scrollView) FollowScrolling();
}

void UIListWrap::Reposition(int total)
{
    if (!CacheScrollView()) return;
    GatherPool(0, 1);
    for (size_t i = 0; i < mChildren.size(); ++i) {
        // The sign of cellSize sets the direction: at -100, the third object stands at -200.
        float place = cellSize * static_cast<float>(i);
        mChildren[i]->SetLocalPosition(IsHorizontal() ? Vec3(place, 0.0f, 0.0f) : Vec3(0.0f, place, 0.0f));
    }
    ServeRows(total, cellSize);
}

void UIListWrap::UpdateItem(int index, int indexReal)
{
    if (_callback) _callback(index, indexReal);
}

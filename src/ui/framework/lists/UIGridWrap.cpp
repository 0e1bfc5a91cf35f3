/*
 * Turns a number of cards into rows and lays out the pooled cards, while WrappingRows does the
 * scrolling. Init makes the list as long as its existing rows, and later calls of Reposition set
 * the real length. Rows to be filled come back through UpdateItem to the callback.
 */
#include "ui/framework/lists/UIGridWrap.h"

#include "engine/base/Fields.h"
#include "ui/framework/lists/UIScrollBarWrap.h"

#include <algorithm>

void UIGridWrap::Describe(Fields& f)
{
    WrappingRows::Describe(f);
    MEMBERS(f, arrangement, pivot, maxPerLine, cellWidth, cellHeight, maxRow);
    SKIPPED(f, _callback);
}

void UIGridWrap::Init(int rows, float windowSize, OnInitializeRow callback)
{
    scrollSize = windowSize;
    _callback = std::move(callback);
    Reposition(maxPerLine * rows);
    if (scrollView) FollowScrolling();
}

void UIGridWrap::Reposition(int total, int ignoreCount)
{
    if (!CacheScrollView()) return;
    GatherPool(static_cast<size_t>(std::max(ignoreCount, 0)), maxPerLine);
    // Rounds up: 7 cards at 3 per line give 9 / 3 - 1 = 2. An empty list gives 0, so one row is
    // still served.
    maxRow = std::max((total + maxPerLine - 1) / maxPerLine - 1, 0);
    std::vector<SceneObject*> cards;
    for (const Ref<SceneObject>& card : mChildren) cards.push_back(card.Get());
    Grid::Arrange(cards, {arrangement, pivot, maxPerLine, {cellWidth, cellHeight}});
    ServeRows(maxRow + 1, IsHorizontal() ? cellWidth : -cellHeight);
}

void UIGridWrap::AppendScrollbar(float extraTotal, int extraRows, float gap)
{
    scrollTotal += extraTotal + gap;
    if (scrollbar) scrollbar->SetSize(scrollSize / (cellHeight * static_cast<float>(maxRow + extraRows + 2)));
}

void UIGridWrap::UpdateItem(int index, int indexReal)
{
    if (_callback) _callback(index, indexReal);
}

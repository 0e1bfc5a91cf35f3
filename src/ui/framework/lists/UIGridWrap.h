// A grid of cards of any length. Rows that leave the window are used again at the other end.
#pragma once

#include "engine/ui/widgets/Grid.h"
#include "ui/framework/lists/WrappingRows.h"

#include <functional>

class UIGridWrap : public WrappingRows
{
public:
    /// Fills a row of cards. `wrapRow` is the index of the row's first card among the grid's objects, `realRow` the row
    /// of the list that it must show now.
    using OnInitializeRow = std::function<void(int wrapRow, int realRow)>;

    GridArrangement arrangement = GridArrangement::Horizontal;
    Pivot pivot = Pivot::TopLeft;
    int maxPerLine = 1;
    float cellWidth = 200.0f;
    float cellHeight = 200.0f;

    void Describe(Fields& f) override;
    /// Prepares the grid. `rows`: number of rows that exist as objects; `windowSize`: height of the visible part of the
    /// grid, in units.
    void Init(int rows, float windowSize, OnInitializeRow callback);
    /// Sets how many cards the whole list has. The first `ignoreCount` of the grid's objects aren't used.
    void Reposition(int total, int ignoreCount = 0);
    /// Makes the scroll bar also count another grid that stands below this one.
    void AppendScrollbar(float extraTotal, int extraRows, float gap);
    int GetMaxRow() const { return maxRow; }

protected:
    void UpdateItem(int index, int indexReal) override;

private:
    int maxRow = 0; // index of the list's last row
    OnInitializeRow _callback;
};

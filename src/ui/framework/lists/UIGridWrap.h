// A grid of cards of any length: whole rows come back at the other end.
#pragma once

#include "engine/ui/widgets/Grid.h"
#include "ui/framework/lists/WrappingRows.h"

#include <functional>

class UIGridWrap : public WrappingRows
{
public:
    /// The place in the pool of the row's first card, and the row that its cards must show now.
    using OnInitializeRow = std::function<void(int wrapRow, int realRow)>;

    GridArrangement arrangement = GridArrangement::Horizontal;
    Pivot pivot = Pivot::TopLeft;
    int maxPerLine = 1;
    float cellWidth = 200.0f;
    float cellHeight = 200.0f;

    void Describe(Fields& f) override;
    /// Rows of the pool, and how much of the grid the window shows.
    void Init(int rows, float windowSize, OnInitializeRow callback);
    /// For so many cards; the first ones of the pool may be left out.
    void Reposition(int total, int ignoreCount = 0);
    /// Another grid below this one shares its indicator.
    void AppendScrollbar(float extraTotal, int extraRows, float gap);
    int GetMaxRow() const { return maxRow; }

protected:
    void UpdateItem(int index, int indexReal) override;

private:
    int maxRow = 0; // the last one
    OnInitializeRow _callback;
};

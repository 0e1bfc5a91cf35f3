// One row or column of a list of any length, with one object to a row.
//
//     listCases->Init(cases.size(), 600, [this](int index, int indexReal) { Fill(rows[index], cases[indexReal]); });
#pragma once

#include "ui/framework/lists/WrappingRows.h"

#include <functional>

class UIListWrap : public WrappingRows
{
public:
    /// The row's place in the pool, and the entry that it must show now.
    using OnWrapItem = std::function<void(int index, int indexReal)>;

    float cellSize = 100.0f; // from row to row; below 0 the list grows downwards

    void Describe(Fields& f) override;
    /// Entries, and how much of the list the window shows. The owner fills the rows that stand at the beginning.
    void Init(int count, float windowSize, OnWrapItem callback);
    /// From the first entry again, when their number has changed.
    void Reposition(int total);

protected:
    void UpdateItem(int index, int indexReal) override;

private:
    OnWrapItem _callback;
};

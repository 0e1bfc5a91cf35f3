// A single row or column of entries of any length, with one object for each entry.
//
//     listCases->Init(cases.size(), 600, [this](int index, int indexReal) { Fill(rows[index], cases[indexReal]); });
#pragma once

#include "ui/framework/lists/WrappingRows.h"

#include <functional>

class UIListWrap : public WrappingRows
{
public:
    /// Fills an object. `index` is its place among the list's objects, `indexReal` the entry that it must show now.
    using OnWrapItem = std::function<void(int index, int indexReal)>;

    float cellSize = 100.0f; // distance between entries; below 0, the list grows downwards

    void Describe(Fields& f) override;
    /// Prepares the list. `count`: number of entries; `windowSize`: how much of the list is visible. The caller fills
    /// the objects that are visible at first; `callback` fills an object whenever it must show another entry, because
    /// the player scrolls.
    void Init(int count, float windowSize, OnWrapItem callback);
    /// Starts from the first entry again, after their number has changed.
    void Reposition(int total);

protected:
    void UpdateItem(int index, int indexReal) override;

private:
    OnWrapItem _callback;
};

// Fills lists again and again, using the rows that already exist.
//
//     auto rows = Rows::MakeRows<PanelMenuStoreItem>(*gridItems, layout, products.size());
#pragma once

#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "ui/framework/lists/UIGridWrap.h"

#include <algorithm>
#include <cmath>

namespace Rows {

/// Returns `count` rows and hides the others. The caller fills them, and arranges the grid.
template <class Row> std::vector<Row*> MakeRows(SceneObject& list, std::string_view layout, size_t count)
{
    std::vector<Row*> rows = list.GetAllInChildren<Row>(true);
    size_t missing = count - std::min(count, rows.size());
    for (const Ref<Row>& row : Templates::MakeMany<Row>(layout, list, missing, "Row")) rows.push_back(&*row);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Object().SetActive(i < count);
    rows.resize(std::min(rows.size(), count));
    return rows;
}
template <class Row> std::vector<Row*> MakeRows(Grid& grid, std::string_view layout, size_t count)
{
    return MakeRows<Row>(grid.Object(), layout, count);
}

/// Uses as many columns as fit into the window.
inline void FitColumns(Grid& grid, const Widget& window)
{
    const float cell = grid.cellWidth * grid.Object().LocalScale().x;
    grid.maxPerLine = std::max(static_cast<int>(static_cast<float>(window.Width()) / cell), 1);
}

/// Makes all cells smaller if they don't fit on one line.
inline void ShrinkLine(Grid& grid, size_t count, float room, float largest = 1.0f)
{
    const float cell = grid.maxPerLine == 1 ? grid.cellHeight : grid.cellWidth;
    const float line = cell * static_cast<float>(std::max<size_t>(count, 1));
    grid.Object().SetLocalScale(Vec3(std::min(room / line, largest)));
}

/// Shows a grid of any length with only as many cells as its window needs. `show` fills a cell with an entry whenever
/// it is used again.
template <class Cell, class Show>
void Wrap(UIGridWrap& grid, std::string_view layout, float window, int total, Show show)
{
    const int perLine = grid.maxPerLine, rows = static_cast<int>(std::ceil(window / grid.cellHeight)) + 1;
    const auto cells = Templates::MakeMany<Cell>(layout, grid.Object(), static_cast<size_t>(perLine * rows), "{0:D3}");
    const auto fill = [=](int first, int row) {
        for (int i = 0; i < perLine; ++i) {
            Cell& cell = *cells[static_cast<size_t>(first + i)];
            const int entry = row * perLine + i;
            cell.Object().SetActive(entry < total);
            if (entry < total) show(cell, entry);
        }
    };
    grid.Init(rows, window, fill);
    grid.Reposition(total);
    for (int row = 0; row < rows; ++row) fill(row * perLine, row);
}

}

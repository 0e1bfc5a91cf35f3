// The rows of a list that is filled again and again: those that are there serve anew.
//
//     auto rows = Rows::For<PanelMenuStoreItem>(*gridItems, layout, products.size());
#pragma once

#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"

#include <algorithm>

namespace Rows {

/// As many as there are things for them; the others hide. The caller fills them, and repositions the grid.
template <class Row> std::vector<Row*> For(Grid& grid, std::string_view layout, size_t count)
{
    std::vector<Row*> rows = grid.Object().GetAllInChildren<Row>(true);
    size_t missing = count - std::min(count, rows.size());
    for (const Ref<Row>& row : Templates::MakeMany<Row>(layout, grid.Object(), missing, "Row")) rows.push_back(&*row);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Object().SetActive(i < count);
    rows.resize(std::min(rows.size(), count));
    return rows;
}

}

/*
 * Arranges the children in two passes, because a cell's place depends on the largest cells of the
 * columns and rows before it. The first pass measures the children and collects the sizes, the
 * second sets the positions and then raises repositioned. OnFrame does this once and switches the
 * component off.
 */
#include "engine/ui/widgets/Table.h"

#include "engine/ui/widgets/UiBounds.h"

#include <algorithm>

void Table::Describe(Fields& f)
{
    MEMBERS(f, columns, padding, goesUp, hideInactive, pivot);
    SKIPPED(f, repositioned);
}

void Table::OnFrame()
{
    Reposition();
    SetEnabled(false);
}

void Table::Reposition()
{
    struct Cell
    {
        SceneObject* child;
        Vec4 bounds; // the rectangle that the child's widgets take, relative to the child's position
        size_t column, row;
    };
    std::vector<Cell> cells;
    std::vector<float> widths, heights;
    for (int i = 0; i < Object().ChildCount(); ++i) {
        SceneObject& child = Object().Child(i);
        if (hideInactive && !child.IsSetActive()) continue;
        Vec2 place(child.LocalPosition());
        // An inactive child that is kept takes no room of its own, only the padding.
        Vec4 bounds = child.IsSetActive() ? UiBounds::InParent(child) - Vec4(place, place) : Vec4(0.0f);
        // With 3 columns, the fifth cell has index 4 and lands in column 1 of row 1, both counted
        // from 0.
        size_t column = columns > 0 ? cells.size() % static_cast<size_t>(columns) : cells.size();
        size_t row = columns > 0 ? cells.size() / static_cast<size_t>(columns) : 0;
        if (column >= widths.size()) widths.resize(column + 1);
        if (row >= heights.size()) heights.resize(row + 1);
        widths[column] = std::max(widths[column], bounds.z - bounds.x + 2.0f * padding.x);
        heights[row] = std::max(heights[row], bounds.w - bounds.y + 2.0f * padding.y);
        cells.push_back({&child, bounds, column, row});
    }
    Vec2 total(0.0f);
    for (float width : widths) total.x += width;
    for (float height : heights) total.y += height;
    Vec2 offset = PivotOffset(pivot);
    // An offset of 0.5 puts the left edge of a block 200 wide at -100.
    float left = -offset.x * total.x, top = (1.0f - offset.y) * total.y;

    std::vector<float> lefts, tops;
    for (float width : widths) lefts.push_back(std::exchange(left, left + width));
    // Starts at the bottom edge, so the first row is the lowest: for heights 30 and 20 below a top
    // of 0, the rows' tops are -20 and 0.
    if (goesUp) top -= total.y;
    for (float height : heights) {
        if (goesUp) top += height;
        tops.push_back(top);
        if (!goesUp) top -= height;
    }
    for (const Cell& cell : cells) {
        Vec3 place = cell.child->LocalPosition();
        // Subtracting the child's own bounds aligns the left and top edges of its widgets with the
        // cell, wherever its origin lies.
        place.x = lefts[cell.column] + padding.x - cell.bounds.x;
        place.y = tops[cell.row] - padding.y - cell.bounds.w;
        cell.child->SetLocalPosition(place);
    }
    repositioned.Raise();
}

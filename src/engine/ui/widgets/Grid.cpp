/*
 * Computes cell positions for a list of objects and moves them there. Reposition collects the
 * children, passes them with the grid's settings to Arrange, and then raises repositioned. Arrange
 * first places everything from the top left corner, then shifts the last line if it is to be
 * centred, and finally shifts the whole block to its pivot. It needs no grid, so other code can
 * call it with its own objects.
 */
#include "engine/ui/widgets/Grid.h"

#include <algorithm>
#include <cmath>

void Grid::Describe(Fields& f)
{
    MEMBERS(f, arrangement, sorting, pivot, maxPerLine, cellWidth, cellHeight, hideInactive, centersLastLine);
    SKIPPED(f, repositioned);
}

void Grid::OnFrame()
{
    Reposition();
    SetEnabled(false);
}

std::vector<SceneObject*> Grid::Children() const
{
    std::vector<SceneObject*> children;
    for (int i = 0; i < Object().ChildCount(); ++i)
        if (!hideInactive || Object().Child(i).IsSetActive()) children.push_back(&Object().Child(i));
    // Only this vector is sorted, not the tree. Children with equal names keep their order.
    if (sorting == GridSorting::Alphabetic)
        std::stable_sort(children.begin(), children.end(),
                         [](const SceneObject* a, const SceneObject* b) { return a->Name() < b->Name(); });
    return children;
}

// With a cell of 200, 270 / 200 = 1.35 is rounded to 1 and gives 200. A cell size of 0 or less
// leaves the value as it is.
static float Snapped(float value, float cell) { return cell > 0.0f ? std::nearbyint(value / cell) * cell : value; }

void Grid::Reposition()
{
    Arrange(Children(), {arrangement, pivot, maxPerLine, {cellWidth, cellHeight}, centersLastLine});
    repositioned.Raise();
}

void Grid::Arrange(const std::vector<SceneObject*>& children, const Cells& cells)
{
    bool goesRight = cells.arrangement == GridArrangement::Horizontal;
    int inLine = 0, line = 0, mostInLine = 0;
    for (SceneObject* child : children) {
        Vec3 place = child->LocalPosition();
        if (cells.arrangement == GridArrangement::CellSnap) {
            place = Vec3(Snapped(place.x, cells.size.x), Snapped(place.y, cells.size.y), place.z);
        } else {
            place.x = cells.size.x * static_cast<float>(goesRight ? inLine : line);
            place.y = -cells.size.y * static_cast<float>(goesRight ? line : inLine);
        }
        child->SetLocalPosition(place);
        mostInLine = std::max(mostInLine, inLine);
        // The last child opens no new line, so after the loop inLine is the length of the last
        // line, even if it is full. With perLine 0 the test never holds, as inLine is at least 1
        // here.
        if (++inLine == cells.perLine && child != children.back()) {
            inLine = 0;
            ++line;
        }
    }
    if (cells.arrangement == GridArrangement::CellSnap) return;
    if (cells.centersLastLine) {
        // Five children in lines of three end with mostInLine 2 and inLine 2, so free is 0.5 and
        // the last line moves by half a cell. A full line gives 0.
        const float free = static_cast<float>(mostInLine + 1 - inLine) / 2.0f; // cells before and after the last line
        const Vec3 shift = goesRight ? Vec3(cells.size.x * free, 0.0f, 0.0f) : Vec3(0.0f, -cells.size.y * free, 0.0f);
        for (auto child = children.end() - inLine; child != children.end(); ++child)
            (*child)->SetLocalPosition((*child)->LocalPosition() + shift);
    }
    if (cells.pivot == Pivot::TopLeft) return;
    Vec2 offset = PivotOffset(cells.pivot);
    float columns = static_cast<float>(goesRight ? mostInLine : line);
    float rows = static_cast<float>(goesRight ? line : mostInLine);
    // Columns and rows are the highest indices, not counts, because positions run from the first
    // cell to the last. For three columns and two rows of 200 with a centred pivot, the shift is
    // (-200, 100).
    Vec3 shift(-offset.x * cells.size.x * columns, (1.0f - offset.y) * cells.size.y * rows, 0.0f);
    for (SceneObject* child : children) child->SetLocalPosition(child->LocalPosition() + shift);
}

#include "engine/ui/widgets/Grid.h"

#include <algorithm>
#include <cmath>

const EnumTable& NamesOf(GridArrangement)
{
    static const EnumTable names{{"Horizontal", 0}, {"Vertical", 1}, {"CellSnap", 2}};
    return names;
}

const EnumTable& NamesOf(GridSorting)
{
    static const EnumTable names{{"None", 0}, {"Alphabetic", 1}};
    return names;
}

void Grid::Describe(Fields& f)
{
    f("arrangement", arrangement);
    f("sorting", sorting);
    f("pivot", pivot);
    f("maxPerLine", maxPerLine);
    f("cellWidth", cellWidth);
    f("cellHeight", cellHeight);
    f("hideInactive", hideInactive);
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
    if (sorting == GridSorting::Alphabetic)
        std::stable_sort(children.begin(), children.end(),
                         [](const SceneObject* a, const SceneObject* b) { return a->Name() < b->Name(); });
    return children;
}

static float Snapped(float value, float cell) { return cell > 0.0f ? std::nearbyint(value / cell) * cell : value; }

void Grid::Reposition()
{
    std::vector<SceneObject*> children = Children();
    bool goesRight = arrangement == GridArrangement::Horizontal;
    int inLine = 0, line = 0, mostInLine = 0;
    for (SceneObject* child : children) {
        Vec3 place = child->LocalPosition();
        if (arrangement == GridArrangement::CellSnap) {
            place = Vec3(Snapped(place.x, cellWidth), Snapped(place.y, cellHeight), place.z);
        } else {
            place.x = cellWidth * static_cast<float>(goesRight ? inLine : line);
            place.y = -cellHeight * static_cast<float>(goesRight ? line : inLine);
        }
        child->SetLocalPosition(place);
        mostInLine = std::max(mostInLine, inLine);
        if (++inLine == maxPerLine && child != children.back()) {
            inLine = 0;
            ++line;
        }
    }
    if (pivot != Pivot::TopLeft && arrangement != GridArrangement::CellSnap) {
        Vec2 offset = PivotOffset(pivot);
        float columns = static_cast<float>(goesRight ? mostInLine : line);
        float rows = static_cast<float>(goesRight ? line : mostInLine);
        Vec3 shift(-offset.x * cellWidth * columns, (1.0f - offset.y) * cellHeight * rows, 0.0f);
        for (SceneObject* child : children) child->SetLocalPosition(child->LocalPosition() + shift);
    }
    repositioned.Raise();
}

// Lays its children out in cells of equal size. Child k goes into column k mod n and row k div n, rows going down;
// hidden children leave no gap.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Event.h"
#include "engine/ui/widgets/Widget.h"

NAMED_ENUM(GridArrangement,
           Horizontal, // lines go from left to right, the next one below
           Vertical,   // lines go from top to bottom, the next one to the right
           CellSnap    // each child moves to the nearest cell
)

NAMED_ENUM(GridSorting,
           None, // the children stay in the order of the tree
           Alphabetic)

class Grid : public Component
{
public:
    struct Cells
    {
        GridArrangement arrangement = GridArrangement::Horizontal;
        Pivot pivot = Pivot::TopLeft;
        int perLine = 0;
        Vec2 size{200.0f};
        bool centersLastLine = false;
    };
    /// Lays out these objects in cells, even if they belong to no grid.
    static void Arrange(const std::vector<SceneObject*>& children, const Cells& cells);

    GridArrangement arrangement = GridArrangement::Horizontal;
    GridSorting sorting = GridSorting::None;
    Pivot pivot = Pivot::TopLeft; // the point of the whole block that lies at the grid's own position
    int maxPerLine = 0;           // most children in a line; 0: one endless line
    float cellWidth = 200.0f;
    float cellHeight = 200.0f;
    bool hideInactive = true;
    bool centersLastLine = false; // a shorter last line stands in the middle, not at the beginning
    Event<> repositioned;

    void Describe(Fields& f) override;
    /// Lays the children out now.
    void Reposition();
    /// Enabling the component lays the children out in the next frame; then it disables itself again.
    void OnFrame() override;

    /// The children in the order in which they are laid out.
    std::vector<SceneObject*> Children() const;
};

// Lays its children out in cells of one size. Child k stands at column k mod n and row k div n, rows going down; hidden
// children leave no gap.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Event.h"
#include "engine/ui/widgets/Widget.h"

NAMED_ENUM(GridArrangement,
           Horizontal, // lines go right, the next one below
           Vertical,   // lines go down, the next one to the right
           CellSnap    // each child stays where it is, moved to the nearest cell
)

NAMED_ENUM(GridSorting,
           None, // in the order of the tree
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
    };
    /// For whoever chooses the children himself.
    static void Arrange(const std::vector<SceneObject*>& children, const Cells& cells);

    GridArrangement arrangement = GridArrangement::Horizontal;
    GridSorting sorting = GridSorting::None;
    Pivot pivot = Pivot::TopLeft; // the point of the whole block that lies on the grid's own place
    int maxPerLine = 0;           // 0: one endless line
    float cellWidth = 200.0f;
    float cellHeight = 200.0f;
    bool hideInactive = true;
    Event<> repositioned;

    void Describe(Fields& f) override;
    /// Acts now.
    void Reposition();
    /// Enabling it schedules a reposition for the next frame, after which it switches itself off again.
    void OnFrame() override;

    /// In the order in which they are laid out.
    std::vector<SceneObject*> Children() const;
};

// Lays its children out one after another, each taking the room that its widgets need. Hidden ones leave no gap.
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/widgets/Widget.h"

class Table : public Component
{
public:
    int columns = 1;    // 0: all in one line
    Vec2 padding{0.0f}; // around each cell
    bool goesUp = false;
    bool hideInactive = true;
    Pivot pivot = Pivot::TopLeft; // the point of the whole block that lies on the table's own place
    Event<> repositioned;

    void Describe(Fields& f) override;
    /// Acts now.
    void Reposition();
    /// Enabling it schedules a reposition for the next frame, after which it switches itself off again.
    void OnFrame() override;
};

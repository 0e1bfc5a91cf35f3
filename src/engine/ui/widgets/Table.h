// Lays its children out one after another, each taking the room that its widgets need. Hidden children leave no gap.
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/widgets/Widget.h"

class Table : public Component
{
public:
    int columns = 1;    // how many children lie side by side; 0: all of them
    Vec2 padding{0.0f}; // space around each cell
    bool goesUp = false;
    bool hideInactive = true;
    Pivot pivot = Pivot::TopLeft; // the point of the whole block that lies at the table's own position
    Event<> repositioned;

    void Describe(Fields& f) override;
    /// Lays the children out now.
    void Reposition();
    /// Enabling the component lays the children out in the next frame; then it disables itself again.
    void OnFrame() override;
};

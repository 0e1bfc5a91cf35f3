// Tells the ITimer components on its object at regular intervals how much real time has passed, including the time for
// which the game was closed. At rest: a layout that uses this component.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class Timer : public Component
{
public:
    float updateRate = 0.0f; // seconds between two updates; 0: none
    std::string timePrefsKey = "DefaultTimeKey";

    void Describe(Fields& f) override;
    void OnActivated() override;
    /// Timers run after other components, so that the ITimer components have started before the first call.
    int ExecutionOrder() const override { return 1; }
    /// Whole seconds since the last call; 0 at the first call, and if the clock was set back.
    double GetDeltaSeconds();

private:
    Routine Run();
};

// Tells the ITimer components of its object at a steady pace how much real time has passed. The moment of the last time
// is remembered between runs of the game.
// At rest: a layout with one.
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
    /// After those who hear from it: what they miss is lost.
    int ExecutionOrder() const override { return 1; }
    /// Whole seconds since it was last asked; 0 the first time, and when the clock was set back.
    double GetDeltaSeconds();

private:
    Routine Run();
};

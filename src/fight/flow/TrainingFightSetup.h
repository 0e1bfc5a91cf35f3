// The drill that a training fight is for.
#pragma once

#include <string>

struct ScenarioDef
{
    std::string id;
};

// At rest: the drills.
class TrainingFightSetup
{
public:
    static inline const ScenarioDef* ActiveScenario = nullptr; // null without one
};

// What is different in the training room.
#pragma once

#include "engine/base/Enum.h"

class Fields;

enum class LifeBarTrainingMode : int
{
    Refill,
    Infinite,
    Normal
};
const EnumTable& NamesOf(LifeBarTrainingMode);

struct TrainingModeOptions
{
    bool freezeTime = false;
    float p1StartingLife = 100.0f; // percent
    float p2StartingLife = 100.0f;
    LifeBarTrainingMode p1Life = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p1Gauge = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p2Life = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p2Gauge = LifeBarTrainingMode::Refill;
    float refillTime = 3.0f; // seconds after the last hit

    void Describe(Fields& f);
};

// What is different in the training room.
#pragma once

#include "engine/base/NamedEnum.h"

class Fields;

NAMED_ENUM(LifeBarTrainingMode, Refill, Infinite, Normal)

struct TrainingModeOptions
{
    bool freezeTime = false;
    float p1StartingLife = 100.0f; // health at the beginning, in percent
    float p2StartingLife = 100.0f;
    LifeBarTrainingMode p1Life = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p1Gauge = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p2Life = LifeBarTrainingMode::Refill;
    LifeBarTrainingMode p2Gauge = LifeBarTrainingMode::Refill;
    float refillTime = 3.0f; // seconds from the last hit until the bars are refilled

    void Describe(Fields& f);
};

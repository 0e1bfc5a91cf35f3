// One step of a tutorial while it runs. Whatever it has changed of menus and fights is as before when this goes: a step
// may be won, lost, skipped or left, and its screen or the whole scene may close.
#pragma once

#include "fight/flow/TaughtFight.h"
#include "player/save/eTutorial.h"

class Lesson
{
public:
    explicit Lesson(eTutorial step);
    Lesson(const Lesson&) = delete;
    ~Lesson();

    TaughtFight fight;
};

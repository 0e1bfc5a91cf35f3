// The inputs of a person: those held in the Hands in each step, and those set by code that leads the fight.
#pragma once

#include "fight/hands/InputController.h"

class InputTouchController : public InputController
{
public:
    void DoUpdate() override {}
    void DoFixedUpdate() override;

protected:
    InputEvents ReadInput(Ptr<InputReferences> reference) override;
};

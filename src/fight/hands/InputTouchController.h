// The inputs of a person: what his hands hold in each step, and what whoever leads the fight says.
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

// The inputs of the person at the screen: what his hands hold, as the fight's panel says in each step. Without the
// panel whoever leads the fight says what is held.
#pragma once

#include "fight/input/InputController.h"

class InputTouchController : public InputController
{
public:
    void DoUpdate() override {}
    void DoFixedUpdate() override;

protected:
    InputEvents ReadInput(Ptr<InputReferences> reference) override;
};

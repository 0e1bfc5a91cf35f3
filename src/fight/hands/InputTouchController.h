// The inputs of a person: the buttons that Hands holds in this step, and those that the functions of InputController
// return.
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

// The inputs of a person: the buttons that Hands holds in this step, and those that other code sets through the
// functions of InputController.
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

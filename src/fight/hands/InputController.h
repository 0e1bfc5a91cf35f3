// The inputs of a person.
#pragma once

#include "fight/hands/AbstractInputController.h"

#include <functional>

// Reads inputs with functions that other code sets. A person's devices are read by PanelGameInput.
class InputController : public AbstractInputController
{
public:
    // Returns the value of an axis (such as a stick's direction) by its name.
    std::function<float(const std::string&)> getAxis;
    std::function<float(const std::string&)> getAxisRaw;
    std::function<bool(const std::string&)> getButton;

    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences> reference) override;
};

// The inputs of a person.
#pragma once

#include "fight/hands/AbstractInputController.h"

#include <functional>

// Whoever leads a fighter this way sets the functions. The player at his devices is heard by PanelGameInput.
class InputController : public AbstractInputController
{
public:
    // By the input's name.
    std::function<float(const std::string&)> getAxis;
    std::function<float(const std::string&)> getAxisRaw;
    std::function<bool(const std::string&)> getButton;

    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences> reference) override;
};

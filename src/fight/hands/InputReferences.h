// One logical input of a fighter, an axis or a button: its name among the devices' inputs, and what it means in the
// fight.
#pragma once

#include "engine/base/NamedEnum.h"

#include "engine/base/Heap.h"
#include "fight/kinds/ButtonPress.h"

#include <string>

NAMED_ENUM(InputType, HorizontalAxis, VerticalAxis, Button)

class InputReferences : public HeapObject
{
public:
    InputType inputType = InputType::HorizontalAxis;
    std::string inputButtonName; // name of the axis or button among the devices' inputs
    ButtonPress engineRelatedButton = ButtonPress::Foward;
    std::string joystickAxisName; // a second axis, added to the first
    float heldDown = 0.0f;
    int bufferIndex = -1; // the input's index in every InputEventsBuffer of its controller

    void Describe(Fields& f) override;
};

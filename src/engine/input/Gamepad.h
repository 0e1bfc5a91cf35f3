// A gamepad. Face buttons are named by where they lie ("buttonSouth"), whatever is printed on them.
#pragma once

#include "engine/input/InputDevice.h"

class Gamepad : public InputDevice
{
public:
    /// The layout tells the family where it is known, such as "DualShockGamepad".
    explicit Gamepad(std::string layout = "Gamepad", DeviceDescription description = {});

    const InputControl& leftStick;
    const InputControl& rightStick;
    const InputControl& dpad;
    const InputControl& buttonSouth;
    const InputControl& buttonEast;
    const InputControl& buttonWest;
    const InputControl& buttonNorth;
    const InputControl& leftShoulder;
    const InputControl& rightShoulder;
    const InputControl& leftTrigger;
    const InputControl& rightTrigger;
    const InputControl& start;
    const InputControl& select;
    const InputControl& leftStickPress;
    const InputControl& rightStickPress;

    virtual bool CanRumble() const { return false; }
    /// The strong slow motor and the weak fast one, 0 to 1. Replaces what runs.
    virtual void Rumble(float slow, float fast, float seconds) {}
};

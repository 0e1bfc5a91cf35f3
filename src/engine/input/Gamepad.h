// A gamepad. Face buttons are named by their position ("buttonSouth"), whatever is printed on them.
#pragma once

#include "engine/input/InputDevice.h"

class Gamepad : public InputDevice
{
public:
    /// `layout` names the kind of gamepad if it is known, such as "DualShockGamepad".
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
    /// Makes the gamepad vibrate. `slow` is the strength of its slow, strong motor, `fast` that of its fast, weak one,
    /// from 0 to 1. Replaces a running rumble.
    virtual void Rumble(float slow, float fast, float seconds) {}
};

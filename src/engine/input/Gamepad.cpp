/*
 * Builds a gamepad with the base class's AddStick and AddControl: three sticks, the d-pad among
 * them, and twelve buttons, to which the triggers belong too. The members are references, so they
 * must be bound here; this happens after the base is built, in the order in which the class
 * declares them.
 */
#include "engine/input/Gamepad.h"

Gamepad::Gamepad(std::string layout, DeviceDescription description)
    : InputDevice("Gamepad", std::move(layout), std::move(description)), leftStick(AddStick("leftStick")),
      rightStick(AddStick("rightStick")), dpad(AddStick("dpad")),
      buttonSouth(AddControl("buttonSouth", ControlKind::Button)),
      buttonEast(AddControl("buttonEast", ControlKind::Button)),
      buttonWest(AddControl("buttonWest", ControlKind::Button)),
      buttonNorth(AddControl("buttonNorth", ControlKind::Button)),
      leftShoulder(AddControl("leftShoulder", ControlKind::Button)),
      rightShoulder(AddControl("rightShoulder", ControlKind::Button)),
      leftTrigger(AddControl("leftTrigger", ControlKind::Button)),
      rightTrigger(AddControl("rightTrigger", ControlKind::Button)), start(AddControl("start", ControlKind::Button)),
      select(AddControl("select", ControlKind::Button)),
      leftStickPress(AddControl("leftStickPress", ControlKind::Button)),
      rightStickPress(AddControl("rightStickPress", ControlKind::Button))
{}

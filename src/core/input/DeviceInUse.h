// What the player has in his hands just now. It decides which buttons the game tells him.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

NAMED_ENUM(DeviceKind,
           Touch, // needs no names
           Gamepad, Keyboard)

namespace DeviceInUse {

/// Once, when the game starts.
void Start();
DeviceKind Current();
/// Also when another gamepad has other names.
Event<>& Changed();

}

// What the player has in his hands just now. It decides which buttons the game tells him.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

enum class DeviceKind : int
{
    Touch, // needs no names
    Gamepad,
    Keyboard
};
const EnumTable& NamesOf(DeviceKind);

namespace DeviceInUse {

/// Once, when the game starts.
void Start();
DeviceKind Current();
/// Also when another gamepad has other names.
Event<>& Changed();

}

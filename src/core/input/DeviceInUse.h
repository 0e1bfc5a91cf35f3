// What the player has in his hands just now, in menus and fights. It decides in which words the game tells him what to
// do.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

#include <string>

NAMED_ENUM(DeviceKind,
           Touch, // needs no names
           Mouse, Gamepad, Keyboard)

namespace DeviceInUse {

/// Once, when the game starts.
void Start();
DeviceKind Current();
/// What he will go on with, whatever he has touched last. Ignored where it is gone.
void Expect(DeviceKind kind);
/// He is told of keys or buttons. Whoever points is told where and how.
bool HasButtons();
/// He can type without another keyboard on the screen, which a finger has to call.
bool HasLetters();
/// The key of the text that is written for his device, with "_KEYS", "_MOUSE" or "_TOUCH" behind it; the key itself
/// where there is none. A mouse without words of its own has a finger's.
std::string Wording(const std::string& textKey);
/// Also when another gamepad has other names.
Event<>& Changed();

}

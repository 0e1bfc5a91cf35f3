// The kind of input device that the player is using, in menus and fights. It decides how the game words its
// instructions.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

#include <string>

NAMED_ENUM(DeviceKind,
           Touch, // a touchscreen; instructions then describe gestures instead of keys or buttons
           Mouse, Gamepad, Keyboard)

namespace DeviceInUse {

/// Begins to watch which input device the player uses. Called once, when the game starts.
void Start();
DeviceKind Current();
/// Sets the device for which the next instructions are worded, whichever the player has used last. Ignored if that
/// device isn't connected.
void SwitchToIfConnected(DeviceKind kind);
/// Whether instructions name keys or buttons. For mouse and touch, they tell where and how to press.
bool HasButtons();
/// Whether the player can type without an on-screen keyboard.
bool HasLetters();
/// Returns the key of a text in its version for the player's device: with "_KEYS", "_MOUSE" or "_TOUCH" added, or
/// unchanged if there is no such version. For a mouse, the version for touch is used if there is none of its own.
std::string TextForDevice(const std::string& textKey);
/// Raised when the device changes, also from one gamepad to another whose buttons have other names.
Event<>& Changed();

}

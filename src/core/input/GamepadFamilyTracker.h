// Follows the gamepad that the player uses, in menus and fights alike, and knows what its buttons are called.
#pragma once

#include "core/input/GamepadFamily.h"
#include "engine/base/Event.h"

class Gamepad;
class InputDevice;

namespace GamepadFamilyTracker {

/// Once, when the game starts.
void Start();

/// Null without one.
Gamepad* CurrentDevice();
bool IsConnected();
/// As the player says, or as it is found; without a gamepad that of the last one.
GamepadFamily Family();
GamepadFamily DetectedFamily();
bool LabelSwapped();
bool GuessedLabelSwapped();
/// Another gamepad is used, or the player has chosen something for it.
Event<>& FamilyChanged();

GamepadFamily DetectFamily(const InputDevice& device);
/// Whether one of its buttons is pressed, or a stick pushed further than half way.
bool IsInUse(const Gamepad& pad);

}

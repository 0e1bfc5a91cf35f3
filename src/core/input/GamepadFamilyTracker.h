// Tracks which gamepad the player uses, in menus and fights, and knows its buttons' names.
#pragma once

#include "core/input/GamepadFamily.h"
#include "engine/base/Event.h"

class Gamepad;
class InputDevice;

namespace GamepadFamilyTracker {

/// Begins to watch which gamepad the player uses. Called once, when the game starts.
void Start();

/// Returns the gamepad that the player has used last; null if none is connected.
Gamepad* CurrentDevice();
bool IsConnected();
/// Returns the family of the player's gamepad: the one that the player has chosen in the settings, or else the detected
/// one. Without a gamepad, returns that of the last one.
GamepadFamily Family();
GamepadFamily DetectedFamily();
bool LabelSwapped();
bool GuessedLabelSwapped();
/// Raised when another gamepad is used, or the player has changed in the game's settings how the gamepad's buttons are
/// read.
Event<>& FamilyChanged();

GamepadFamily DetectFamily(const InputDevice& device);
/// Returns whether one of the gamepad's buttons is pressed, or a stick pushed more than half way.
bool IsInUse(const Gamepad& pad);

}

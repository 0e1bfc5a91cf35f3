// The side of the screen for a fighter's values: this device's player is always on the left.
#pragma once

#include "fight/engine/KRN.h"

namespace HudSides {

/// Units by which the panels in the screen's corners move towards the middle if the screen is very wide.
constexpr int wideShift = 132;

/// Whether the fighter's values are on the left; `isPlayer` is true for player 1.
inline bool IsLeft(bool isPlayer) { return isPlayer == KRN::IsLocal(1); }
/// The player whose values are on that side.
inline int PlayerOn(bool isLeft) { return isLeft ? KRN::localPlayer : 3 - KRN::localPlayer; }
/// Returns the side of the screen that shows the player's values. 1: left, 2: right.
inline int SlotOf(int player) { return KRN::IsLocal(1) || player < 1 || player > 2 ? player : 3 - player; }

}

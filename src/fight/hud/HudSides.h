// On which side of the screen a fighter's numbers stand: whoever sits at this device sees himself on the left.
#pragma once

#include "fight/engine/KRN.h"

namespace HudSides {

/// Units by which the corners move towards the middle of a very wide screen.
constexpr int wideShift = 132;

/// Whether that side's fighter stands on the left; true is player 1.
inline bool IsLeft(bool isPlayer) { return isPlayer == KRN::IsLocal(1); }
/// Who stands there.
inline int PlayerOn(bool isLeft) { return isLeft ? KRN::localPlayer : 3 - KRN::localPlayer; }
/// 1 left, 2 right.
inline int SlotOf(int player) { return KRN::IsLocal(1) || player < 1 || player > 2 ? player : 3 - player; }

}

// On which side of the screen a fighter's numbers stand: player 1's on the left, player 2's on the right.
#pragma once

// At rest: the second device of a match between two, whose player sees himself on the left too.
namespace HudSides {

/// Units by which the corners move towards the middle of a very wide screen.
constexpr int wideShift = 132;

inline bool IsLeft(bool isPlayer) { return isPlayer; }
/// 1 left, 2 right.
inline int SlotOf(int player) { return player; }

}

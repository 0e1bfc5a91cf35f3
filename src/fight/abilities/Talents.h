// What the players' talents do in a fight. Asked by the player whose talent it is, 1 or 2: where he isn't a person, or
// has none, the answers leave everything as it is.
#pragma once

#include "roster/kinds/eTalentNotification.h"
#include "roster/kinds/eTalentType.h"

// At rest: the talent trees.
namespace Talents {

/// A person plays this side, whose talents count.
inline bool IsSeated(int player) { return player == 1; }
inline bool Owns(int player, eTalentType type) { return false; }
/// The value with what the talent adds to it, or takes from it.
inline float Raised(int player, eTalentType type, float value) { return value; }
inline float Lowered(int player, eTalentType type, float value) { return value; }
/// How often it acts, in percent.
inline float Chance(int player, eTalentType type) { return (Raised(player, type, 1.0f) - 1.0f) * 100.0f; }
inline float Seconds(int player, eTalentType type) { return 0.0f; }
/// Says so on the screen, if he has it.
inline void Notice(int player, eTalentType type, eTalentNotification notice) {}

}

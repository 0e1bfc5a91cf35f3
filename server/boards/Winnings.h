// What players can have won by now. Games compute their fights themselves, so the servers can't tell how a fight has
// ended. But they know for how many fights there was time, and how much one can bring. Every number about fights by
// which players or alliances are ranked is compared with this.
#pragma once

#include "server/Call.h"

namespace Servers::Winnings {

inline constexpr int64_t fightTakes = 30; // seconds that a fight takes at least, with the way to it and back
/// Returns how many fights one person can have had between two moments, one after another, day and night. Only the time
/// counts, not the reports: a game without a network reports several fights at once later.
double FightsIn(int64_t from, int64_t until = Now());

/// Returns when the player's account was created; nobody has fought before.
int64_t JoinedAt(const Json& player);

/// Returns the highest total that a player can have in the league by now. It is 0 before the league begins. `score` is
/// the name of the score; what players win for an alliance can only be won since they have joined it.
double MostIn(Documents& documents, const Json& player, const std::string& league, const std::string& score);

/// Returns how much of a new total the servers believe: what a very good player can have won since `before`. An account
/// that is new, or that comes for the first time, can't have won as much as one that has played all along. Nobody is
/// refused for that: games tell their totals after each win, and what isn't believed yet counts then.
double Believed(Documents& documents, Json& player, const std::string& league, const std::string& score, double before,
                double told);

}

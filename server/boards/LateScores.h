// Points that reach the servers after their league was settled. Its places were paid and don't change, so these points
// are stored separately. The player's game still finds what it has reported.
#pragma once

#include "server/Call.h"

namespace Servers::LateScores {

/// Returns the player's late scores in the league for changes.
Json& In(Documents& documents, const Json& player, const std::string& league);
/// Called after a late report: a player who had reported no score in time is ranked behind all others.
void Rank(Documents& documents, const Json& player, const std::string& league);
/// Returns the scores on the board that the player's game has reported too late; null if there are none.
const Json& On(Documents& documents, const Json& player, const std::string& board);

/// If the clock was ahead, the league isn't over, and late scores count after all. Returns when to look again.
int64_t CatchUp(Documents& documents);
Documents::Keys KeysOf(const Json& late);

}

// Points that reach the servers once their league is settled: its places were paid, and stay. So they are kept apart,
// and the player's game finds there what it has told.
#pragma once

#include "server/Call.h"

namespace Servers::LateScores {

/// The player's scores there as the game tells them now.
Json& In(Documents& documents, const Json& player, const std::string& league);
/// Once the game has told them: a player who had told nothing of a score in time stands behind all others.
void Rank(Documents& documents, const Json& player, const std::string& league);
/// What the player's game has told of a board too late; null for nothing.
const Json& On(Documents& documents, const Json& player, const std::string& board);

/// Where the clock was ahead, the league goes on, and what has come meanwhile counts. Returns when to look again.
int64_t CatchUp(Documents& documents);
Documents::Keys KeysOf(const Json& late);

}

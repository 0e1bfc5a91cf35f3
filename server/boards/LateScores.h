// Points that reach the servers after their league was settled. Its places were paid and don't change, so these points
// are stored separately. The player's game still finds what it has reported.
#pragma once

#include "server/Call.h"

namespace Servers::LateScores {

/// Returns the scores that the player's game has reported too late in this league, so that the caller can change them.
Json& In(Documents& documents, const Json& player, const std::string& league);
/// Called after a late report: if the player had reported no score in time, ranks them behind all others.
void Rank(Documents& documents, const Json& player, const std::string& league);
/// Returns the scores on the board that the player's game has reported too late; null if there are none.
const Json& On(Documents& documents, const Json& player, const std::string& board);

/// If a league seemed to be over because the clock was ahead, counts its late scores after all. Returns when to look
/// again.
int64_t CatchUp(Documents& documents);
Documents::Keys KeysOf(const Json& late);

}

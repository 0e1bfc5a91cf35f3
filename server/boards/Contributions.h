// What members have won for their alliances: in leagues that rank alliances by it, and in total.
#pragma once

#include "server/Call.h"

namespace Servers::Contributions {

/// Called when a member has reported scores in a league. The scores contain the member's new total for the alliance;
/// `before` is the previous total.
void Bring(Documents& documents, const Json& player, const std::string& league, Json& scores, double before);
/// Adds what the player has won to the score of the player's alliance in that league.
void Count(Documents& documents, const Json& player, const std::string& league, double won);
/// Called when a player leaves an alliance: their contribution stays there, and continues if they return.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// Called when a player joins an alliance: their contribution starts at 0.
void Join(Documents& documents, const Json& player, const Json& clan);
/// If the clock was ahead when players joined, leagues that seemed to be over are still running, so the players'
/// contributions to these start now. Returns when to look again.
int64_t CatchUp(Documents& documents);

}

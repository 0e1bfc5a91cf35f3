// The places of alliances when a league has ended. They are stored with the alliance at that time, and members who
// leave it take them along, so that it doesn't matter when somebody asks, or whether the alliance still exists.
#pragma once

#include "server/Call.h"

namespace Servers::Standings {

/// Stores the places of the alliances in leagues that have ended since the last call. Returns when the next league
/// ends.
int64_t CatchUp(Documents& documents);
/// Called when a member is about to leave: stores the alliance's places with the player, who belonged to it at the end
/// of these leagues.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// Returns the place of the player's alliance at the league's end; null while the league is running, or if the player
/// was in no alliance.
const Json& Of(Documents& documents, const Json& player, const std::string& league);

}

// The places of alliances when a league has ended. They are stored for each member at that time, so that it doesn't
// matter when somebody asks, who has left since, or whether the alliance still exists.
#pragma once

#include "server/Call.h"

namespace Servers::Standings {

/// Stores the places of the alliances in leagues that have ended since the last call. Returns when the next league
/// ends.
int64_t CatchUp(Documents& documents);
/// Notes that a member who is about to leave belonged to the alliance at the end of leagues whose places aren't stored
/// yet.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// Returns the place of the player's alliance at the league's end; null while the league is running, or if the player
/// was in no alliance.
const Json& Of(Documents& documents, const Json& player, const std::string& league);

}

// The places of alliances when a league has ended. They are stored for each member at that time, so that it doesn't
// matter when somebody asks, who has left since, or whether the alliance still exists.
#pragma once

#include "server/Call.h"

namespace Servers::Standings {

/// Settles the leagues that have ended since the last call. Returns when the next one ends.
int64_t CatchUp(Documents& documents);
/// Called before a member leaves an alliance. If a league has ended but isn't settled yet, notes that the member
/// belonged to the alliance at the end.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// Returns the place of the player's alliance at the league's end; null while the league is running, or if the player
/// was in no alliance.
const Json& Of(Documents& documents, const Json& player, const std::string& league);

}

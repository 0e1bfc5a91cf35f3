// How alliances stood when a league that ranks them ended. It is noted then, for each who belonged to one of them: so
// it doesn't matter who looks when, who has left since, or whether his alliance is still there.
#pragma once

#include "server/Call.h"

namespace Servers::Standings {

/// Settles the leagues that have ended since. Returns when the next one does.
int64_t CatchUp(Documents& documents);
/// Before a member goes: what has ended a moment ago isn't settled yet, and he has belonged to it then.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// His alliance's place at that league's end; null while it runs, and for whoever belonged to none.
const Json& Of(Documents& documents, const Json& player, const std::string& league);

}

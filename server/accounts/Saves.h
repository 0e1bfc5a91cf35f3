// Texts by their keys that games keep at the servers, for a player or for a group, in versions.
#pragma once

#include "server/accounts/Players.h"

namespace Servers::Saves {

/// What a call asks for of all that is kept there; refused where that is nothing.
Json Reply(const Call& call, const Json& states, const std::string& version);
/// Of an entry that a call brings, the key that is to go: it has a minus before it, and no value. Else empty.
std::string TakenOut(const Json& entry);
/// What a call brings, all of it, or nothing where the owner would keep too much.
Json Take(const Call& call, const Json& owner, const std::string& version);

}

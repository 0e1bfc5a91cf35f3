// Texts by their keys that games keep at the servers, for a player or for a group, in versions.
#pragma once

#include "server/accounts/Players.h"

namespace Servers::Saves {

/// What a call asks for of all that is kept there; refused where that is nothing.
Json Reply(const Call& call, const Json& states, const std::string& version);
/// What a call brings. Where a key has a minus before it and no value, it goes.
Json Take(const Call& call, const Json& owner, const std::string& version);

}

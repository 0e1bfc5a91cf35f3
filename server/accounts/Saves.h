// Texts by key that games store at the servers for a player or a group, in several versions.
#pragma once

#include "server/accounts/Players.h"

namespace Servers::Saves {

/// Returns the entries that the call asks for; refuses if there are none.
Json Reply(const Call& call, const Json& states, const std::string& version);
/// Returns the key that an entry deletes, which it marks by a minus before the key and an empty value. Empty for other
/// entries.
std::string TakenOut(const Json& entry);
/// Stores all entries of the call, or none if the owner would exceed the limit.
Json Take(const Call& call, const Json& owner, const std::string& version);

}

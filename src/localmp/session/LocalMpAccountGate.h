// The name of this device's player, which the other player of a local match sees.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <optional>
#include <string>

namespace LocalMpAccountGate {

/// Set by the game: returns the name of a player who is logged in. Without a login, the name in the profile is used.
inline auto& ResolveAccount = *new std::function<std::optional<std::string>()>;

Result<std::string> TryGetLoggedInAccount();

}

// Who plays: a local match asks for a name, as the other one has to know whom he meets.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <optional>
#include <string>

namespace LocalMpAccountGate {

/// Set by the game: the player's name where he is logged in. Without it, his own name counts.
inline auto& ResolveAccount = *new std::function<std::optional<std::string>()>;

Result<std::string> TryGetLoggedInAccount();

}

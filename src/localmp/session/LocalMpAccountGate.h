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

/// Players without an account would all have the same name, so four digits are added that differ between devices.
/// Machines that were set up from one image have the same installation id, but each has an address of its own.
std::string NameOfGuest(const std::string& name, const std::string& installId, const std::string& address);

}

// The name under which the other player of a local match sees this device's player.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <optional>
#include <string>

namespace LocalMpAccountGate {

/// Set by the game: returns the name of a player who is logged in. Without a login, the name in the profile is used.
inline auto& ResolveAccount = *new std::function<std::optional<std::string>()>;

Result<std::string> TryGetLoggedInAccount();

/// Adds four digits to the name of a player without an account, since all such players would have the same name. The
/// digits follow from the installation's id and the device's address: machines that were set up from one image have the
/// same id.
std::string NameOfGuest(const std::string& name, const std::string& installId, const std::string& address);

}

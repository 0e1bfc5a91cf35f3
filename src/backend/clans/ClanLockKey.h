// Locks of a clan that the servers know, too.
#pragma once

namespace ClanLockKey {

/// For changes to members and their roles: only one member makes them at a time.
inline constexpr const char* membership = "|<RCA>|-";

}

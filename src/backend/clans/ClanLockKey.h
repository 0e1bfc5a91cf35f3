// Locks of a clan that the servers know, too.
#pragma once

namespace ClanLockKey {

/// For changes to members and their roles: only one member makes them at a time.
inline constexpr const char* membership = "|<RCA>|-";
/// For a fight in a war: "Warx17:_FightAccess:3" at node 3. A member only holds one node at a time.
inline constexpr const char* warFight = "FightAccess";

}

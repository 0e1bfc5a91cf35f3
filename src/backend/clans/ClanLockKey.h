// Names of the locks on a clan's shared data that the servers know, too.
#pragma once

namespace ClanLockKey {

/// lock for changes to members and their roles, which only one member makes at a time
inline constexpr const char* membership = "|<RCA>|-";
/// lock for a fight in a war: "Warx17:_FightAccess:3" is the one at node 3. A member only holds one node at a time.
inline constexpr const char* warFight = "FightAccess";

}

// Names of the locks on a clan's shared data that the servers know, too.
#pragma once

namespace ClanLockKey {

/// the lock that a member needs to change the clan's members or their roles
inline constexpr const char* membership = "|<RCA>|-";
/// the lock that a member needs to fight in a war: "Warx17:_FightAccess:3" belongs to node 3. Each member can only hold
/// one node at a time.
inline constexpr const char* warFight = "FightAccess";
/// lock for all fights of one player, so that the account fights on one device at a time; the user name follows
inline constexpr const char* ownFights = "Gameplay::";

}

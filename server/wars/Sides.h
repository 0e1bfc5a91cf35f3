// Functions that the files of this folder share: a war's phases, its sides, their defenders, and their results. The war
// itself has a small document. Each alliance that takes part has one of its own, its side, so that a request costs the
// same however many alliances take part.
#pragma once

#include "server/wars/Wars.h"
#include "social/alliance/AllianceMessage.h"
#include "social/war/ActiveMemberInfo.h"

#include <array>

namespace Servers::Wars {

/// Returns the end of a phase, given by name, of a league that is a war.
int64_t EndOf(const Json& league, const char* phase);

/// Returns the war's record for changes.
Json& RecordOf(Documents& documents, const std::string& league);
/// Returns an alliance's side in the war; null if the alliance doesn't take part.
const Json& SideIn(Documents& documents, const std::string& league, const std::string& clan);
/// Returns an alliance's side in the war for changes, and makes one if there is none.
Json& SideToChange(Documents& documents, const std::string& league, const std::string& clan);
/// Removes an alliance's side from the war.
void RemoveSide(Documents& documents, const std::string& league, const std::string& clan);
/// Returns the ids of alliances whose sides have this key, which names the war. See KeysOfSide.
std::vector<std::string> SidesWith(Documents& documents, const char* key, const std::string& league, int64_t most);

// Members of a side, and of the whole war: the battle has begun, and the result is settled.
inline constexpr const char *hasBegun = "hasBegun", *isSettled = "isSettled";
// Keys by which sides are found: all sides of a war; those that have a rival, but not yet one of the members above; and
// those of made-up alliances as long as the war lasts.
inline constexpr const char *ofWar = "war", *ofMadeUp = "made-up", *beforeBattle = "before battle",
                            *beforeEnd = "before end";
/// Returns the name of the key with the ratings of alliances that have no rival yet.
inline std::string RatingsIn(const std::string& league) { return "alone in " + league; }
/// Returns the alliances for which the player has fought in the war.
std::vector<std::string> SidesOf(Documents& documents, const std::string& league, const Json& player);

/// Posts a message to the alliance's feed, which each member reads in their own language.
void TellAlliance(Documents& documents, const Json& clan, const Json& by, eAllianceActivityCustomMessageState what,
                  const std::string& league, const std::vector<std::string>& fields);
/// Removes a message that was posted too early from the alliance's feed.
void TakeBack(Documents& documents, const Json& clan, eAllianceActivityCustomMessageState what,
              const std::string& league);

/// Returns the key under which games store a member's wrestlers for a war.
std::string KeyOf(const std::string& league, const std::string& member);
/// Splits the key of a member's wrestlers for a war into the league and the member's user name. Absent for other keys.
std::optional<std::pair<std::string, std::string>> TeamOf(const std::string& key);
/// Returns the defenders in a member's text, with their nodes.
std::vector<DefendingCharacterData> PutUpBy(const Json& text);

/// Called when the battle begins: defenders of newcomers, and those with which players of one address hold most of the
/// map, give way to stronger ones who have found no place. So nobody can close the defence with weak ones.
void LetStrongerDefend(Documents& documents, const Json& league, const Json& clan);
inline constexpr size_t team = 5; // number of defenders that a member can put up
/// Returns the strength of each node's defender; 0 if there is none.
std::array<float, nodes> DefenceOf(Documents& documents, const std::string& clan, const std::string& league);

/// Returns the node's name in a side's record.
std::string NameOf(int node);
double ScoreOf(const Json& side);
/// Copies the side's score to where leaderboards read it.
void Publish(Documents& documents, const std::string& clan, const std::string& league, const Json& side);

// --- Made-up alliances, and made-up members of others

/// Places the defenders of an alliance's made-up members, where games read them. Some wait until the battle begins.
void PutUpMadeUp(Documents& documents, const std::string& league, const std::string& clan);
/// Places the defenders of made-up members who have waited for the battle, on nodes that are still free.
void PutUpTheRest(Documents& documents, const std::string& league, const std::string& clan);
/// Lets made-up members win nodes from time to time, half of the nodes by the end. Games see it by the members' scores.
/// The result doesn't depend on how often it is called.
void MoveMadeUp(Documents& documents, const Json& league);

}

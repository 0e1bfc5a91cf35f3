// The servers' names for some scores of players and alliances: those that the servers use themselves. The game reads
// all other scores by their place in QV_ProfileScores and QV_ClanProfileScores.
#pragma once

namespace ScoreNames {

inline constexpr const char* rating = "hp";      // sum of the ratings of all wrestlers that a player has
inline constexpr const char* invitations = "x8"; // number of a player's open invitations to alliances
inline constexpr const char* warRating = "x9";   // an alliance's war rating, by which rivals are chosen
/// a member's position in a war or an event, packed into a number; for an alliance, what it has won in the war
inline constexpr const char* progress = "x10";
// points that members have won for an alliance, in an event or altogether
inline constexpr const char* loyalty = "x11";
/// begins the scores for a cage tournament's rounds, which count the fights won for a wrestler: "vh_superstar_ph1"
inline constexpr const char* cageWins = "vh_superstar_ph";
inline constexpr const char* prestige = "x13"; // average rating of the best wrestlers of an alliance's members

}

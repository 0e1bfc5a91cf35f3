// What the game's servers call those scores of players and alliances that mean something to both. The others are read
// by their place in QV_ProfileScores and QV_ClanProfileScores.
#pragma once

namespace ScoreNames {

inline constexpr const char* rating = "hp";      // of all wrestlers together
inline constexpr const char* invitations = "x8"; // to alliances, that wait for a player
inline constexpr const char* warRating = "x9";   // of an alliance: who is near it becomes its rival
/// Where a member stands in a war or an event, packed in a number; and what his alliance has won in that war.
inline constexpr const char* progress = "x10";
inline constexpr const char* loyalty = "x11";  // what members have done for an alliance, in an event or altogether
inline constexpr const char* prestige = "x13"; // of an alliance: how strong its members' best wrestlers are on average

}

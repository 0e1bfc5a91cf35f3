// Wars of alliances: enlistment, rivals, the members' results, and the winner.
#pragma once

#include "server/Call.h"

namespace Servers::Wars {

inline constexpr int nodes = 12; // number of nodes on the map that each side attacks

/// Called when a player reports their score in a league: if it is a war, notes the player's fight for a node, which is
/// packed into the number. Returns a refusal if the battle hasn't begun, if the player fights for no alliance, for
/// example because they were expelled, or for a node that their alliance has captured already; otherwise null.
Json Note(Documents& documents, const Json& player, const std::string& league, const std::string& packed);
/// Called when a player has joined an alliance: what they have won in wars for their former one stays there.
void BeginAnew(Documents& documents, const Json& player);
/// Does what is due: finds rivals, and settles wars that are over. Returns when something is due again.
int64_t CatchUp(Documents& documents);
/// Keys by which unsettled wars are found, and the sides of each war.
Documents::Keys KeysOf(const Json& war);
Documents::Keys KeysOfSide(const Json& side);

/// Whether a key of an alliance's shared data belongs to a war: its defenders and its progress.
bool IsOfWar(const std::string& key);
/// Whether it is the key of an alliance's progress in a war: "Warx17:_WarMap".
bool IsProgress(const std::string& key);
/// Returns what the text under such a key becomes when a member's game sends another one, or an empty one to delete it.
/// During the battle, it says what the servers know, whatever was sent.
std::string ProgressAfter(Documents& documents, const Json& clan, const std::string& key, const std::string& sent);

}

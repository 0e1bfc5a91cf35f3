// Wars of alliances: who enlists, who meets whom, what their members win, and who has won in the end.
#pragma once

#include "server/Call.h"

namespace Servers::Wars {

inline constexpr int nodes = 12; // of the map that each side has to take

/// What a player tells a league of his own, if that is a war and he fights in it: where he stands, packed in a number.
/// False: there is nobody for whom he fights. He may have been thrown out meanwhile.
bool Note(Documents& documents, const Json& player, const std::string& league, const std::string& packed);
/// He comes into an alliance: what he has won for another one stayed there.
void BeginAnew(Documents& documents, const Json& player);
/// What has come since: pairs are made, and wars that are over settled. Returns when there will be something next.
int64_t CatchUp(Documents& documents);
/// By which those that aren't settled yet are found.
Documents::Keys KeysOf(const Json& war);

/// Of what members of an alliance share: whom they put up, and how far they are.
bool IsOfWar(const std::string& key);

}

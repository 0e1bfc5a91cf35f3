// Wars of alliances: who enlists, who meets whom, what their members win, and who has won in the end.
#pragma once

#include "server/Call.h"

namespace Servers::Wars {

/// What a player tells a league of his own, if that is a war and he fights in it: where he stands, packed in a number.
void Note(Documents& documents, const Json& player, const std::string& league, const std::string& packed);
/// Those that are over: their fighters' messages are there from then on.
void Settle(Documents& documents);

}

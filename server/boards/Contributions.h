// What members have won for their alliances, in leagues that rank alliances by that, and altogether.
#pragma once

#include "server/Call.h"

namespace Servers::Contributions {

/// A member has told scores in a league, which say how much the alliance has got from the member so far. Before that it
/// was as much as that.
void Bring(Documents& documents, const Json& player, const std::string& league, Json& scores, double before);
/// Adds to what the alliance has won in that league.
void Count(Documents& documents, const Json& player, const std::string& league, double won);
/// It stays there when he leaves. Should he return, he goes on from it.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// In another alliance he begins at nothing.
void Join(Documents& documents, const Json& player, const Json& clan);

}

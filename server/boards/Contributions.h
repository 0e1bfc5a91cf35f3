// What members have won for their alliances, in leagues that rank alliances by that, and altogether.
#pragma once

#include "server/Call.h"

namespace Servers::Contributions {

/// What a member tells is all that he has brought to this alliance so far.
void Bring(Documents& documents, const Json& player, const std::string& league, double before, double now);
/// It stays there when he leaves. Should he return, he goes on from it.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// In another alliance he begins at nothing.
void Join(Documents& documents, const Json& player, const Json& clan);

}

// Money of players and groups, and their scores: numbers by name.
#pragma once

#include "server/Call.h"

namespace Servers {

/// A number with a sign is added, another one takes the old one's place.
void ChangeNumber(Json& numbers, const std::string& name, const std::string& change);

/// Others have to hear them, too.
bool AreTooMany(const Json& numbers);

/// All that a call names goes there, or is taken. Null where it's done; refused where somebody would owe some.
Json ChangeMoney(const Call& call, Json& owner, char sign);

}

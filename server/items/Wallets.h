// Money of players and groups. Like scores, it is stored as numbers by name.
#pragma once

#include "server/Call.h"

namespace Servers {

/// Changes the number with this name. If `change` begins with a sign, it is added; otherwise it replaces the old value.
void ChangeNumber(Json& numbers, const std::string& name, const std::string& change);

/// Whether there are too many numbers, or their names are too long. They are limited since they are also sent to other
/// players.
bool AreTooMany(const Json& numbers);

/// The field with amounts of money, by the names of the currencies.
Field Money();
/// Whether a field is one of these.
bool IsMoney(std::string_view field);
/// Adds or takes all amounts that the call names. Null after a success; refuses if a balance would become negative.
Json ChangeMoney(const Call& call, Json& owner, char sign);

}

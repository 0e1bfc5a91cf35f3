// Money of players and groups, and their scores: numbers by name.
#pragma once

#include "server/Call.h"

namespace Servers {

/// Changes the number with this name. If `change` begins with a sign, it is added; otherwise it replaces the old value.
void ChangeNumber(Json& numbers, const std::string& name, const std::string& change);

/// The document with the highest number that players can reach in each of their scores outside leagues.
inline constexpr const char* highestScores = "highest scores";

/// Whether there are too many numbers, or their names are too long. They are limited since they are also sent to other
/// players.
bool AreTooMany(const Json& numbers);

/// Adds or takes all amounts that the call names. Null after a success; refuses if a balance would become negative.
Json ChangeMoney(const Call& call, Json& owner, char sign);

}

// Whom a server is to look for: others whose wrestlers are about as good as the player's in that versus mode.
#pragma once

#include "engine/base/OrderedMap.h"
#include "roster/CharacterDetails.h"

#include <string>

struct TagEvent;

namespace MatchRules {

/// The rules as the server's matchmaker calls them.
using Rules = OrderedMap<std::string, std::string>;

Rules ForSingle(const CharacterDetails& player);
/// Of teams that are all men or all women.
Rules ForTeam(const CharacterDetails::Squad& team, const TagEvent& event);
Rules ForRivals();

}

// Rules by which a server looks for opponents: players whose wrestlers are about as strong as the player's in the
// versus mode.
#pragma once

#include "engine/base/OrderedMap.h"
#include "roster/CharacterDetails.h"

#include <string>

struct TagEvent;

namespace MatchRules {

/// The rules, by the names that the server's matchmaker uses.
using Rules = OrderedMap<std::string, std::string>;

Rules ForSingle(const CharacterDetails& player);
/// Rules for a team, whose members must be all men or all women.
Rules ForTeam(const CharacterDetails::Squad& team, const TagEvent& event);
Rules ForRivals();

}

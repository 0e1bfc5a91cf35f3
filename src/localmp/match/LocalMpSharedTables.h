// Changes that the game's server has made to its tables only count between two devices if both have them. Otherwise,
// both use the tables that were shipped with the game.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>
#include <string>

class CharacterDetails;

namespace LocalMpSharedTables {

/// A hash of the tables that this device has now, for the greeting.
std::string Fingerprint();

/// Creates a fighter for such a fight, or for the screens before it. Null if not both devices know the wrestler.
std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity);

// From the fight's set-up to its end, the abilities of the shared tables are used.
void BeginMatch();
void EndMatch();

}

// Changes that the game's server has made to its tables only count between two devices if both have them. Otherwise,
// both use the tables that were shipped with the game.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>
#include <string>

class CharacterDetails;

namespace LocalMpSharedTables {

/// A hash of the tables that this device has now. Devices exchange it when they greet each other.
std::string Fingerprint();

/// Creates a fighter for a match between two devices, or for the screens before it. Null if not both devices know the
/// wrestler.
std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity);

// From now until EndMatch, fighters have the abilities of the shared tables. Called when the fight is set up.
void BeginMatch();
void EndMatch();

}

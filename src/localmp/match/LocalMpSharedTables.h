// What the game's server has changed, in tables or by packs of content, only counts between two devices if both have
// it. Otherwise, both use what was shipped with the game.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>
#include <string>

class CharMasterCollection;
class CharacterDetails;

namespace LocalMpSharedTables {

/// A hash of the tables that this device has now. Devices exchange it when they greet each other.
std::string Fingerprint();

/// The wrestlers for a match between two devices; null if those of the game's own tables are the same on both.
const CharMasterCollection* Roster();
/// Creates a fighter for a match between two devices, or for the screens before it. Null if not both devices know the
/// wrestler.
std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity);

// From now until EndMatch, fighters have the abilities of the shared tables. Called when the fight is set up.
void BeginMatch();
void EndMatch();

}

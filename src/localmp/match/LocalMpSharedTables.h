// What the game's server has changed in its tables since counts between two devices only where both have it. Otherwise
// they fight by what shipped with the game.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>
#include <string>

class CharacterDetails;

namespace LocalMpSharedTables {

/// A hash of the tables that this device has now: for the greeting.
std::string Fingerprint();

/// For whoever stands in such a fight, or is shown before it. Null where both don't know him.
std::shared_ptr<CharacterDetails> MakeFighter(eCharacterNames name, eRarity rarity);

// From the fight's set-up to its end, abilities are those of both.
void BeginMatch();
void EndMatch();

}

// How a drill begins: the fighters, the place, and the parts that lead it once the bell has rung.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>

class CharacterDetails;
enum class Difficulty : int;
struct ScenarioDef;

namespace DrillMatch {

/// Prepares the game for drills. Called once, when the game starts.
void Initialize();
/// Loads the ring, with copies of the player's wrestlers. The scene of the last match must be gone.
void Launch(const ScenarioDef& scenario, Difficulty difficulty);

/// If the character doesn't exist with this many stars, takes another number of stars; if it doesn't exist at all,
/// another character.
std::shared_ptr<CharacterDetails> ResolveCharacterOrFallback(eCharacterNames name, eRarity rarity);
/// Whether one of the character's specials ends in a hold.
bool IsSubmissionCapable(const CharacterDetails& character);

}

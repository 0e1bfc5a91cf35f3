// The way into a drill: who fights, where, and what leads it once the bell has rung.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <memory>

class CharacterDetails;
enum class Difficulty : int;
struct ScenarioDef;

namespace DrillMatch {

/// Once, when the game starts.
void Initialize();
/// Into the ring, with copies of the player's wrestlers. The match before must have left its scene.
void Launch(const ScenarioDef& scenario, Difficulty difficulty);

/// Where there is none with so many stars, one with others, and where there is nobody of that name, somebody else.
std::shared_ptr<CharacterDetails> ResolveCharacterOrFallback(eCharacterNames name, eRarity rarity);
/// One of his specials ends in a hold.
bool IsSubmissionCapable(const CharacterDetails& character);

}

// Deals a fighter his cards: his own, those that everybody has, and those of his class.
#pragma once

#include "engine/base/Heap.h"

class CharacterDetails;
class Deck;

namespace PlayerDeck {

// At rest: what kinds of matches, abilities, talents, tutorials and drills change in a deck.
/// It belongs to the fight.
Ptr<Deck> GetDeckForKey(const CharacterDetails& character);

}

// Deals a fighter his cards: his own, those that everybody has, those of his class, and those that the match brings.
// What he and his opponent can do changes some of them.
#pragma once

#include "engine/base/Heap.h"

#include <functional>

class CharacterDetails;
class Deck;

namespace PlayerDeck {

struct Wish
{
    bool isPlayer = true;    // his side is the player's
    bool checkMatch = false; // for the match that is about to begin, by its rules
    const CharacterDetails* opponent = nullptr;
};
/// The deck and its cards belong to the heap. Draws from the fight's random numbers.
Ptr<Deck> GetDeckForKey(Heap& heap, const CharacterDetails& character, const Wish& wish = {});
/// Testers may change what is dealt for a match.
inline auto& Retouch = *new std::function<void(Heap& heap, Deck& deck)>;

}

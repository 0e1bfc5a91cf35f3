// Deals a fighter's cards: the fighter's own, the common ones, those of the fighter's class, and those that the match
// adds. Abilities of both fighters change some of them.
#pragma once

#include "engine/base/Heap.h"

#include <functional>

class CharacterDetails;
class Deck;

namespace PlayerDeck {

struct Wish
{
    bool isPlayer = true;    // whether the fighter is on the player's side
    bool checkMatch = false; // the deck is for the coming match, and follows its rules
    const CharacterDetails* opponent = nullptr;
};
/// Deals a character's deck, with the fight's random numbers. The deck and its cards belong to the heap.
Ptr<Deck> GetDeckForKey(Heap& heap, const CharacterDetails& character, const Wish& wish = {});
/// Lets testers change the cards that are dealt for a match.
inline auto& Retouch = *new std::function<void(Heap& heap, Deck& deck)>;

}

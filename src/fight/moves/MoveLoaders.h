// The moves that a fighter has because of the cards in the two decks: what his own cards do, and what the opponent's do
// to him. The folders of content/16_MoveAssets follow the names of buttons, loops and pins.
#pragma once

#include "engine/base/Heap.h"

#include <vector>

class CharacterDetails;
class Deck;
class MoveInfo;

namespace MoveLoaders {

using Moves = std::vector<Ptr<MoveInfo>>;

/// What the character does with his own cards.
Moves LoadActions(const Deck& deck, const CharacterDetails& character);
/// What somebody else's cards do to the character.
Moves LoadReactions(const Deck& opponentsDeck, const CharacterDetails& character);
/// How he turns the opponent's specials round, and how his own are.
Moves LoadAllReversals(const Deck& deck, const Deck& opponentsDeck, const CharacterDetails& character);
/// How he celebrates: his own way, where he has one and nothing special was at stake. Absent when there is no such
/// move.
Ptr<MoveInfo> LoadOutro(const CharacterDetails& character, bool isPlayer, Ptr<MoveInfo> own);

}

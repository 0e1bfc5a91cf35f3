// The moves that a fighter has because of the cards in both decks: those of the fighter's own cards, and the reactions
// to the opponent's cards. The folders of content/16_MoveAssets have the names of buttons, of positions in which
// specials hold the opponent, and of pins.
#pragma once

#include "engine/base/Heap.h"

#include <vector>

class Card;
class CharacterDetails;
class Deck;
class MoveInfo;

namespace MoveLoaders {

using Moves = std::vector<Ptr<MoveInfo>>;

/// The moves of the character's own cards.
Moves LoadActions(const Deck& deck, const CharacterDetails& character);
/// The moves of a special that isn't reversed, in their order: one, or the parts of a hold.
Moves LoadSuccess(const Card& card, const CharacterDetails& character);
/// The character's reactions to the opponent's cards.
Moves LoadReactions(const Deck& opponentsDeck, const CharacterDetails& character);
/// The moves for reversing the opponent's specials, and for being reversed.
Moves LoadAllReversals(const Deck& deck, const Deck& opponentsDeck, const CharacterDetails& character);
/// The winner's celebration: usually `own`, the character's own one. After matches for a title and other special
/// matches, it is the one that belongs to the match. `isPlayer` is true for player 1. Null if there is no such move.
Ptr<MoveInfo> LoadOutro(const CharacterDetails& character, bool isPlayer, Ptr<MoveInfo> own);

}

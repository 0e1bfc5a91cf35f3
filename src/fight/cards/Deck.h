// A fighter's cards in a fight, in the order in which they were dealt. Random picks use the fight's random numbers.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/OrderedMap.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eLoopType.h"
#include "fight/kinds/eMoveType.h"

#include <string>
#include <vector>

class Card;

class Deck : public HeapObject
{
public:
    using Cards = std::vector<Ptr<Card>>;

    OrderedMap<std::string, Ptr<Card>> m_cardDict; // the cards by their keys

    Cards GetCardsOfType(eMoveType type) const;
    Cards GetCardsOfType(bool isSpecial) const;
    Cards GetCardsOfType(bool isSpecial, eMoveType type) const;
    Cards GetCardsOfType(bool isSpecial, eCardTier tier) const;
    Cards GetTauntCards() const { return GetCardsOfType(eMoveType::TAUNT); }

    // The first two return specials of this tier that aren't among the objects in `leftOut`: all of them, or one at
    // random. The third returns a random special with this kind of hold. Null if there is none.
    Cards GetExclusiveCardsForTire(const Cards& leftOut, eCardTier tier) const;
    Ptr<Card> GetExclusiveCard(const Cards& leftOut, eCardTier tier) const;
    Ptr<Card> GetCardOfLoopType(eLoopType loopType) const;

    /// The first signature that was taken over from an opponent.
    Ptr<Card> GetStolenSignature() const;

    /// A random card; null for an empty list, and then no random number is drawn.
    static Ptr<Card> PickAny(const Cards& cards);

    void Describe(Fields& f) override;

private:
    template <class Matches> Cards Where(Matches matches) const;
};

/*
 * Selects cards from m_cardDict by kind, tier or hold, and returns either all matches or one at
 * random. The searches share Where, which tests the cards in the order of the map and builds a new
 * list, so a caller can erase cards from the deck while going through the result. The random
 * searches hand that list to PickAny, which turns an empty one into null.
 */
#include "fight/cards/Deck.h"

#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"

template <class Matches> Deck::Cards Deck::Where(Matches matches) const
{
    Cards found;
    for (const auto& [key, card] : m_cardDict)
        if (matches(card)) found.push_back(card);
    return found;
}

Ptr<Card> Deck::PickAny(const Cards& cards)
{
    // Range has to leave out its upper bound here: with three cards, the valid indexes are 0, 1
    // and 2.
    return cards.empty() ? nullptr : cards[static_cast<size_t>(Det::Rng().Range(0, static_cast<int>(cards.size())))];
}

Deck::Cards Deck::GetCardsOfType(eMoveType type) const
{
    return Where([&](Ptr<Card> card) { return card->m_type == type; });
}
Deck::Cards Deck::GetCardsOfType(bool isSpecial) const
{
    return Where([&](Ptr<Card> card) { return card->isSpecial() == isSpecial; });
}
Deck::Cards Deck::GetCardsOfType(bool isSpecial, eMoveType type) const
{
    return Where([&](Ptr<Card> card) { return card->isSpecial() == isSpecial && card->m_type == type; });
}
Deck::Cards Deck::GetCardsOfType(bool isSpecial, eCardTier tier) const
{
    return Where([&](Ptr<Card> card) { return card->isSpecial() == isSpecial && card->m_specialTier == tier; });
}

Deck::Cards Deck::GetExclusiveCardsForTire(const Cards& leftOut, eCardTier tier) const
{
    return Where(
        [&](Ptr<Card> card) { return card->isSpecial() && card->m_specialTier == tier && !Contains(leftOut, card); });
}

Ptr<Card> Deck::GetExclusiveCard(const Cards& leftOut, eCardTier tier) const
{
    return PickAny(GetExclusiveCardsForTire(leftOut, tier));
}

Ptr<Card> Deck::GetCardOfLoopType(eLoopType loopType) const
{
    return PickAny(Where([&](Ptr<Card> card) { return card->isSpecial() && card->m_loopType == loopType; }));
}

Ptr<Card> Deck::GetStolenSignature() const
{
    // The tier alone isn't enough, since the fighter's own signatures share it. PlayerDeck sets
    // the flag on the copy that it steals.
    const Cards stolen = Where(
        [](Ptr<Card> card) { return card->m_specialTier == eCardTier::SP_SIGNATURE && card->m_isStolenSignature; });
    return stolen.empty() ? nullptr : stolen.front();
}

void Deck::Describe(Fields& f) { MEMBERS(f, m_cardDict); }

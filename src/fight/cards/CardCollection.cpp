/*
 * Finds cards in the packaged collection by going through them from the front.
 */
#include "fight/cards/CardCollection.h"

#include "engine/base/Fields.h"
#include "engine/data/OfPackages.h"

#include <algorithm>

static const Card* First(const std::vector<Card>& cards, auto matches)
{
    auto found = std::find_if(cards.begin(), cards.end(), matches);
    // The pointer leads into the vector itself, so it holds only as long as the collection lives
    // and its cards aren't added to or removed.
    return found == cards.end() ? nullptr : &*found;
}

const CardCollection& CardCollection::Get()
{
    return PackagedRecord<CardCollection>("07_CardCollection/Cards/CardCollection");
}

const Card* CardCollection::GetCardBy(eMyButton button) const
{
    return First(m_cards, [&](const Card& card) { return card.m_myButton == button; });
}

const Card* CardCollection::GetCardByCharge(eChargeType charge) const
{
    return First(m_cards, [&](const Card& card) { return card.m_chargeType == charge; });
}

void CardCollection::Describe(Fields& f) { f("m_cards", m_cards).EachForItself(); }

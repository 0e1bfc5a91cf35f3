// Every card of the game, before a deck gives it its cost and its tier.
#pragma once

#include "engine/data/DataAsset.h"
#include "fight/cards/Card.h"

class CardCollection : public DataAsset
{
public:
    std::vector<Card> m_cards;

    /// The packaged collection.
    static const CardCollection& Get();

    /// The first card of that button; null if there is none.
    const Card* GetCardBy(eMyButton button) const;
    const Card* GetCardByCharge(eChargeType charge) const;

    void Describe(Fields& f) override;
};

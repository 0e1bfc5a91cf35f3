// Every card of the game, before a deck gives it its cost and its tier.
#pragma once

#include "engine/data/DataAsset.h"
#include "fight/cards/Card.h"

class CardCollection : public DataAsset
{
public:
    std::vector<Card> m_cards;

    /// Returns the collection that ships with the game.
    static const CardCollection& Get();

    /// Returns the first card with this move; null if there is none. eMyButton lists the moves.
    const Card* GetCardBy(eMyButton button) const;
    const Card* GetCardByCharge(eChargeType charge) const;

    void Describe(Fields& f) override;
};

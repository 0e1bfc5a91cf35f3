// Which cards a kind of fighter has, with what they cost him and by how many stars he gets them.
#pragma once

#include "engine/data/DataAsset.h"
#include "fight/kinds/eCardBlockableType.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eChargeType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/eTandemTagCategory.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <vector>

class Card;

struct DeckObject
{
    eMyButton m_cardType = eMyButton::NONE;
    eChargeType m_chargeType = eChargeType::NONE;
    eCardBlockableType m_blockableType = eCardBlockableType::UNBLOCKABLE;
    float m_cost = 0.0f;
    eCardTier m_tier = eCardTier::NONE;
    std::vector<eRarity> m_rarityList;
    bool m_isSmashingSkillMove = false; // only for whoever has such a skill
    eTandemTagCategory m_tandemTagCat = eTandemTagCategory::Generic;
    std::vector<eCharacterNames> m_teamMate;               // partners for whom a tag move is made
    eMatchType m_overrideMatchSpecific = eMatchType::NONE; // in place of the card's own; NONE: it keeps that

    bool IsFor(eRarity rarity) const;
    /// What the deck says of the card.
    void GiveTo(Card& card) const;
    void Describe(Fields& f);
};

struct DeckObjectCollection
{
    std::vector<DeckObject> m_playerDeckList;

    void Describe(Fields& f);
};

class NewDeck : public DataAsset
{
public:
    std::vector<DeckObjectCollection> m_characterDeckCollection; // the first one counts

    void Describe(Fields& f) override;
};

// The cards that a kind of fighter has, with their costs and the numbers of stars for which they are dealt.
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
    bool m_isSmashingSkillMove = false; // only for wrestlers who have learnt the smashing skill, by an item
    eTandemTagCategory m_tandemTagCat = eTandemTagCategory::Generic;
    // the only partners for a joint move, unless its category is Generic
    std::vector<eCharacterNames> m_teamMate;
    eMatchType m_overrideMatchSpecific = eMatchType::NONE; // replaces the card's own match type; NONE: keeps it

    bool IsFor(eRarity rarity) const;
    /// Copies these settings into the card.
    void CopyTo(Card& card) const;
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
    // the decks in the file; the game only uses the first one
    std::vector<DeckObjectCollection> m_characterDeckCollection;

    void Describe(Fields& f) override;
};

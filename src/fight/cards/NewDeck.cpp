#include "fight/cards/NewDeck.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"

bool DeckObject::IsFor(eRarity rarity) const { return Contains(m_rarityList, rarity); }

void DeckObject::GiveTo(Card& card) const
{
    card.m_cost = m_cost;
    card.m_specialTier = m_tier;
    card.m_chargeType = m_chargeType;
    card.m_blockableType = m_blockableType;
}

void DeckObject::Describe(Fields& f)
{
    MEMBERS(f, m_cardType, m_chargeType, m_blockableType, m_cost, m_tier, m_rarityList, m_isSmashingSkillMove,
            m_tandemTagCat, m_teamMate, m_overrideMatchSpecific);
}

void DeckObjectCollection::Describe(Fields& f) { f("m_playerDeckList", m_playerDeckList).EachForItself(); }

void NewDeck::Describe(Fields& f) { MEMBERS(f, m_characterDeckCollection); }

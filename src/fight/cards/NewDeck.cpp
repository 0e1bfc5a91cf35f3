#include "fight/cards/NewDeck.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"

bool DeckObject::IsFor(eRarity rarity) const { return Contains(m_rarityList, rarity); }

namespace {

/// Returns which kind of move a special is for this wrestler. The special's tier in the deck decides, since the same
/// special may have another tier in another wrestler's deck. For cards of other tiers, returns `otherwise`.
eMoveType KindFor(eCardTier tier, eMoveType otherwise)
{
    switch (tier) {
    case eCardTier::SP_SHARED:
        return eMoveType::SPECIAL_MOVE;
    case eCardTier::SP_SIGNATURE:
        return eMoveType::SIGNATURE;
    case eCardTier::SP_SUPER:
        return eMoveType::SUPER;
    default:
        return otherwise;
    }
}

}

void DeckObject::CopyTo(Card& card) const
{
    card.m_type = KindFor(m_tier, card.m_type);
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

/*
 * Derives the charge that leads into a card's special from its loop, from whether it can be
 * blocked and from `isMale`, and names the card's members for Fields.
 */
#include "fight/cards/Card.h"

#include "engine/base/Fields.h"

eChargeType Card::GetChargeTypeForLoop(bool isMale) const
{
    const bool isFromRope = m_loopType == eLoopType::TOP_ROPE_GROUND;
    // The same loop can give different charges. For TOP_ROPE_GROUND, a card that can be blocked
    // takes a punch if `isMale` and a kick if not; an unblockable one takes a kick if `isMale` and
    // a grab if not.
    if (m_blockableType != eCardBlockableType::UNBLOCKABLE) {
        const bool isKick = isMale ? m_loopType == eLoopType::TURNBUCKLE : isFromRope;
        return isKick ? eChargeType::CHARGE_KICK : eChargeType::CHARGE_PUNCH;
    }
    if (isMale) return isFromRope ? eChargeType::CHARGE_KICK : eChargeType::CHARGE_GRAB;
    return m_loopType == eLoopType::STANDING_DAZED ? eChargeType::CHARGE_PUNCH : eChargeType::CHARGE_GRAB;
}

void Card::Describe(Fields& f)
{
    MEMBERS(f, m_cardGender, m_key, m_name, m_cost, m_type, m_chargeType, m_blockableType, m_specialTier, m_icon,
            m_loopType, m_myButton);
    MEMBERS(f, m_pinType, m_isSubmission, m_isForceQte, m_isWeaponMove, m_isMatchSpecificMove, m_loopDamageMove,
            m_loopDamagePin, m_loopDamageTime, m_spriteName);
    MEMBERS(f, m_alwaysModifierOn, m_hasModifier, m_isModifierActive, m_isGuestInvolved, m_isGuestMale, m_guestName,
            m_guestAnimName, m_isTandemTagMove, m_tandemTagAnimName, m_tandemTagCat, m_teamMate, m_isStolenSignature);
}

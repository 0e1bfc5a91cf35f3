// How much a card hurts, by its kind and by the fighter's strengths and training.
#include "core/balancing/GameVariables.h"
#include "fight/cards/Card.h"
#include "items/kinds/ePreferredMove.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/MaterialUse.h"

#include <algorithm>

namespace {

// Returned as it is, without any of the attacker's factors.
constexpr float deadly = 999.0f;

const CARD_DAMAGE_DATA& Variables() { return GameVariables::Instance().CardDamageVariables; }

// A part outside 0 to 1 is cut off: between 1 and 1.5, a part of 0.5 gives 1.25, and a part of 2
// still gives 1.5.
float Between(float min, float max, float part) { return min + std::clamp(part, 0.0f, 1.0f) * (max - min); }

/// Returns the factor on the damage of a kind of move: moves that the attacker prefers hurt more, the higher the
/// attacker's rank.
float Preference(const CharacterDetails& attacker, ePreferredMove kind)
{
    // Any other kind gives 1, so callers can multiply several preferences. An attacker has a
    // single preferred kind, so of two different kinds at most one raises the product.
    return attacker.m_PreferredMove == kind ? attacker.GetPreferredMoveMultiplier() : 1.0f;
}

/// The factor on the damage of all of the attacker's cards.
float Strength(const CharacterDetails& attacker)
{
    return attacker.m_enhanceDamageAll * attacker.m_enhanceDamageCharType;
}
float PreferredStrength(const CharacterDetails& attacker)
{
    return Preference(attacker, ePreferredMove::ALL) * Strength(attacker);
}

/// Returns the factor on the damage of cards that the attacker has stolen from the opponent. It grows with the
/// attacker's training items for stolen cards.
float FactorOfStolenCards(const CharacterDetails& attacker)
{
    const CARD_DAMAGE_DATA& v = Variables();
    return Between(v.DAMAGE_STEAL_SIG_MIN, v.DAMAGE_STEAL_SIG_MAX,
                   MaterialUse::Of(attacker, eItemCategory::SKILL_MATERIAL_STEAL).UsedPart());
}

float FactorOfHold(const Card& card, const CharacterDetails& attacker)
{
    // Relies on the order of eCardTier: each tier from SP_SIGNATURE on is treated like a signature
    // here.
    const bool isGreat = card.m_specialTier >= eCardTier::SP_SIGNATURE;
    const float own = isGreat                                      ? attacker.m_enhanceDamageSignature
                      : card.m_specialTier == eCardTier::SP_CHARGE ? attacker.m_enhanceDamageCharge
                                                                   : attacker.m_enhanceDamageSpecial;
    // The enhancement for submissions takes the place of the tier's own one and isn't multiplied
    // with it. With 1.5 for submissions and 1.2 for the tier, the factor is 1.5, not 1.8; only if
    // the first is exactly 1 does the 1.2 count.
    return (isGreat ? Variables().DAMAGE_SUBMISSION_SIG : Variables().DAMAGE_SUBMISSION) * PreferredStrength(attacker) *
           Preference(attacker, ePreferredMove::SUBMISSION) *
           (card.m_isStolenSignature ? FactorOfStolenCards(attacker) : 1.0f) *
           (attacker.m_enhanceDamageSubmission != 1.0f ? attacker.m_enhanceDamageSubmission : own);
}

float DamageOfLoop(const CharacterDetails& attacker)
{
    const CARD_DAMAGE_DATA& v = Variables();
    // Uses the enhancement for specials whatever the card's tier is, and grows with the used part
    // of the SMASH materials.
    return v.DAMAGE_SUBMISSION_TAP * PreferredStrength(attacker) * attacker.m_enhanceDamageSpecial *
           Between(v.DAMAGE_SMASH_MIN, v.DAMAGE_SMASH_MAX,
                   MaterialUse::Of(attacker, eItemCategory::SKILL_MATERIAL_SMASH).UsedPart());
}

float DamageOfStolenSignature(const CharacterDetails& attacker)
{
    // Doesn't go through DamageOfSpecial, so neither a preference for signatures nor props and
    // weapons change it.
    return Variables().DAMAGE_STEAL_SIGNATURE * PreferredStrength(attacker) * attacker.m_enhanceDamageSignature *
           FactorOfStolenCards(attacker);
}

/// The factor on the damage of specials with props or weapons.
float FactorOfProps(const Card& card, const CharacterDetails& attacker)
{
    const float preference = Preference(attacker, ePreferredMove::NODQ) * Preference(attacker, ePreferredMove::ALL);
    // An active modifier counts by itself, but m_alwaysModifierOn counts only if the card has a
    // modifier.
    const bool withProp = card.m_isModifierActive || (card.m_hasModifier && card.m_alwaysModifierOn);
    // Without prop and weapon, both factors are 1, and a preference for NODQ changes nothing. With
    // both, the two multipliers are multiplied.
    return (withProp ? preference * Variables().DAMAGE_MULTIPLIER_MODIFIED : 1.0f) *
           (card.m_isWeaponMove ? preference * Variables().DAMAGE_MULTIPLIER_WEAPON : 1.0f);
}

float DamageOfSpecial(const Card& card, const CharacterDetails& attacker)
{
    const CARD_DAMAGE_DATA& v = Variables();
    // Shared by the tiers below SP_SUPER. They differ only in the base, the enhancement and the
    // preferred kind.
    const auto damage = [&](float base, float enhancement, ePreferredMove kind) {
        return base * enhancement * PreferredStrength(attacker) * Preference(attacker, kind) *
               FactorOfProps(card, attacker);
    };
    switch (card.m_specialTier) {
    case eCardTier::SP_CHARGE:
        return damage(v.DAMAGE_SP_CHARGE, attacker.m_enhanceDamageCharge, ePreferredMove::CHARGE);
    case eCardTier::SP_SHARED:
        return damage(v.DAMAGE_SP_SHARED, attacker.m_enhanceDamageSpecial, ePreferredMove::SPECIAL);
    case eCardTier::SP_SIGNATURE:
        return damage(v.DAMAGE_SP_SIGNATURE, attacker.m_enhanceDamageSignature, ePreferredMove::SIGNATURE);
    case eCardTier::SP_SUPER:
        // Takes Strength instead of PreferredStrength, so a preference raises a super only through
        // FactorOfProps, when a prop or weapon is used.
        return v.DAMAGE_SP_SUPER * attacker.m_enhanceDamageSuper * Strength(attacker) * FactorOfProps(card, attacker);
    default:
        return 0.0f;
    }
}

}

// A card can meet several of these conditions, and the first one decides, so their order matters.
// A stolen signature that is a hold ends in FactorOfHold, which has its own factor for stolen
// cards, and a stolen card for a special match never gets as far as `deadly`.
float Card::GetDamage(bool isFixed, bool isSubmission, const CharacterDetails& attacker) const
{
    const CARD_DAMAGE_DATA& v = Variables();
    if (isFixed) return v.DAMAGE_SP_INIT;
    // With any other tier, a hold goes on to the checks below and is treated like an ordinary
    // move.
    if (isSubmission && IsSpecialOrCharge(m_specialTier)) return FactorOfHold(*this, attacker);
    if (m_loopDamageMove) return DamageOfLoop(attacker);
    if (m_isStolenSignature) return DamageOfStolenSignature(attacker);
    if (m_isTandemTagMove)
        return v.DAMAGE_DOUBLE_TEAM * PreferredStrength(attacker) * attacker.m_enhanceDamageSignature;
    if (IsForSignatures(m_isMatchSpecificMove)) return deadly;

    // Used for taps and swipes only. Charges have their own preference and enhancement.
    const float strike =
        PreferredStrength(attacker) * Preference(attacker, ePreferredMove::STRIKE) * attacker.m_enhanceDamageT2T;
    switch (m_type) {
    case eMoveType::SPECIAL_MOVE:
    case eMoveType::SIGNATURE:
    case eMoveType::SUPER:
        return DamageOfSpecial(*this, attacker);
    case eMoveType::TAP:
        return v.DAMAGE_TAP * strike;
    case eMoveType::SWIPE:
    case eMoveType::SWIPE_FAR:
        return v.DAMAGE_SWIPE * strike;
    case eMoveType::CHARGE:
        return v.DAMAGE_CHARGE * PreferredStrength(attacker) * Preference(attacker, ePreferredMove::CHARGE) *
               attacker.m_enhanceDamageCharge;
    // All other types of move do no damage by themselves, unless a check above has already
    // returned.
    default:
        return 0.0f;
    }
}

float Card::GetWholeDamage(const CharacterDetails& attacker) const
{
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    // The factor of a hold is multiplied by the whole time it may last: a factor of 2 and a
    // MATCH_TIME_INIT of 5 would give 10. The other cards count once.
    if (m_isSubmission) return GetDamage(false, true, attacker) * v.MATCH_TIME_INIT;
    return GetDamage(false, false, attacker);
}

#include "core/balancing/GameVariables.h"
#include "fight/cards/Card.h"
#include "items/kinds/ePreferredMove.h"
#include "roster/CharacterDetails.h"

#include <gtest/gtest.h>

namespace {

const CARD_DAMAGE_DATA& v = GameVariables::Instance().CardDamageVariables;

Card Special(eCardTier tier)
{
    Card card;
    card.m_type = eMoveType::SPECIAL_MOVE;
    card.m_specialTier = tier;
    return card;
}

}

TEST(CardDamage, IsThatOfItsKind)
{
    const CharacterDetails attacker;
    Card tap;
    tap.m_type = eMoveType::TAP;
    EXPECT_EQ(tap.GetDamage(false, false, attacker), v.DAMAGE_TAP);
    // The second flag says that the card is a submission hold. It changes nothing here, since a tap (a light blow)
    // can't be one.
    EXPECT_EQ(tap.GetDamage(false, true, attacker), v.DAMAGE_TAP);
    EXPECT_EQ(tap.GetDamage(true, false, attacker), v.DAMAGE_SP_INIT);
    tap.m_isWeaponMove = true;
    EXPECT_EQ(tap.GetDamage(false, false, attacker), v.DAMAGE_TAP);
    EXPECT_EQ(Special(eCardTier::SP_SUPER).GetDamage(false, false, attacker), v.DAMAGE_SP_SUPER);
    EXPECT_EQ(Special(eCardTier::BASIC).GetDamage(false, false, attacker), 0.0f);
    tap.m_isMatchSpecificMove = eMatchType::EVENT_A;
    EXPECT_EQ(tap.GetDamage(false, false, attacker), 999.0f);
}

TEST(CardDamage, GrowsWithTheRankOfAFighterWhoPrefersIt)
{
    CharacterDetails attacker;
    attacker.m_PreferredMove = ePreferredMove::SIGNATURE;
    attacker.m_characterRankList.resize(6);
    const Card signature = Special(eCardTier::SP_SIGNATURE);
    for (const auto& [rank, factor] : {std::pair{0, v.DAMAGE_PREF_SIGNATURE_MIN},
                                       {5, v.DAMAGE_PREF_SIGNATURE_MAX},
                                       {9, v.DAMAGE_PREF_SIGNATURE_MAX}}) {
        attacker.m_currentRank = rank;
        EXPECT_FLOAT_EQ(signature.GetDamage(false, false, attacker), v.DAMAGE_SP_SIGNATURE * factor);
    }
    EXPECT_EQ(Special(eCardTier::SP_SHARED).GetDamage(false, false, attacker), v.DAMAGE_SP_SHARED);
}

TEST(CardDamage, OfAHoldCountsWhatIsMeantForHolds)
{
    CharacterDetails attacker;
    attacker.m_enhanceDamageSignature = 2.0f;
    const Card super = Special(eCardTier::SP_SUPER);
    EXPECT_FLOAT_EQ(super.GetDamage(false, true, attacker), v.DAMAGE_SUBMISSION_SIG * 2.0f);
    for (const float ofHolds : {1.5f, 0.5f}) {
        attacker.m_enhanceDamageSubmission = ofHolds;
        EXPECT_FLOAT_EQ(super.GetDamage(false, true, attacker), v.DAMAGE_SUBMISSION_SIG * ofHolds);
    }
}

/// A skill ticket lets a wrestler steal the opponent's signature moves. Its text promises that each further ticket
/// raises their damage. Half of them are holds, so it must be true for holds, too.
TEST(CardDamage, OfWhatIsStolenGrowsWithEachTicket)
{
    Card stolen = Special(eCardTier::SP_SIGNATURE);
    stolen.m_isStolenSignature = true;
    for (const bool isHold : {false, true}) {
        CharacterDetails attacker;
        float before = stolen.GetDamage(false, isHold, attacker);
        for (int tickets = 1; tickets <= 3; ++tickets) {
            attacker.m_iCountAppliedStealSkill = tickets;
            const float now = stolen.GetDamage(false, isHold, attacker);
            EXPECT_GT(now, before) << isHold;
            before = now;
        }
    }
}

/*
 * Checks what a hit takes from a fighter's health: less for a blocker, more for a critical hit,
 * and nothing if there is neither a move nor force. A real match supplies the fighters, and the
 * hits are given straight to the health manager of fighter 2, so no animation or distance has a
 * say.
 */
#include "fight/combat/HealthManager.h"
#include "core/balancing/GameVariables.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

namespace {

// Each test must point `health` at a fighter before it calls HealthAfter, which uses it unchecked.
class Damage : public testing::Test
{
protected:
    void SetUp() override { ASSERT_TRUE(fight.RunToBell()); }
    /// The health after a hit that belongs to no card.
    float HealthAfter(float damage, bool isBlocking)
    {
        // Health is refilled before each hit, so the result shows this hit alone. Other values,
        // such as the count of critical hits, carry over.
        health->m_CurrentHealth = health->m_FullHealth;
        EXPECT_TRUE(health->DamageMe(damage, moves.Make<MoveInfo>(), nullptr, isBlocking, true, false, false));
        // DamageMe takes the damage by reference and uses it up. Only the local copy becomes 0
        // here, not the caller's value.
        EXPECT_EQ(damage, 0.0f);
        return health->m_CurrentHealth;
    }

    RealFight fight;
    Heap moves;
    HealthManager* health = nullptr;
};

}

TEST_F(Damage, IsLessForABlocker)
{
    health = fight.Fighter(2).m_healthManager.Get();
    const float prevented = GameVariables::Instance().GameplayVariables.blockPreventMin;
    EXPECT_FLOAT_EQ(HealthAfter(100.0f, false), 900.0f);
    EXPECT_FLOAT_EQ(HealthAfter(100.0f, true), 900.0f + 100.0f * prevented);
    EXPECT_FLOAT_EQ(health->blockDamagePrevented, 100.0f * prevented);
    EXPECT_EQ(health->m_DamageWhenDown, 0.0f);
    EXPECT_EQ(HealthAfter(5000.0f, false), 0.0f);
    // The whole damage of the final blow is kept, not just the 1000 points of health that it could
    // take.
    EXPECT_FLOAT_EQ(health->m_DamageWhenDown, 5000.0f);
}

TEST_F(Damage, IsMoreWhenItIsCritical)
{
    health = fight.Fighter(2).m_healthManager.Get();
    CharacterDetails* attacker = fight.Fighter(1).m_CharacterDetailsRef.Get();
    attacker->m_CritPercentClassBonus = attacker->m_CritDamageClassBonus = 1.0f;
    const float more = 100.0f * GameVariables::Instance().CardDamageVariables.DAMAGE_CRITICAL_HIT;
    // The critical part comes on top of the normal 100 points: 1000 - 100 - more.
    EXPECT_FLOAT_EQ(HealthAfter(100.0f, false), 900.0f - more);
    EXPECT_TRUE(health->m_isCriticalDmg);
    EXPECT_FLOAT_EQ(health->critDamageDone, more);
    HealthAfter(100.0f, true);
    // The chance is still the same, but a blocked hit isn't critical, so the count below stays at
    // 1.
    EXPECT_FALSE(health->m_isCriticalDmg);
    EXPECT_EQ(health->m_totalNoOfCrits, 1);
}

TEST_F(Damage, NeedsAMoveUnlessItIsForced)
{
    health = fight.Fighter(2).m_healthManager.Get();
    float damage = 50.0f;
    EXPECT_FALSE(health->DamageMe(damage, nullptr, nullptr, false, true, false, false));
    EXPECT_EQ(health->m_CurrentHealth, health->m_FullHealth);
    // The variable is set again because DamageMe may change it.
    damage = 50.0f;
    EXPECT_TRUE(health->DamageMe(damage, nullptr, nullptr, false, false, true, false));
    // Negative direct damage heals, so 50 - 20 = 30 points are missing after the next frames.
    health->ApplyDirectDamage(-20.0f);
    fight.RunFrames(2);
    EXPECT_EQ(health->m_CurrentHealth, health->m_FullHealth - 30.0f);
}

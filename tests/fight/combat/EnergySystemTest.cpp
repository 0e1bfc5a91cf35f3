/*
 * Checks how a fighter's energy rises with time, hits and dodges, how specials use it up, and how
 * event matches tie it to the opponent's health. The tests share a fixture that runs a real match
 * to the bell and empties the energy of fighter 1. They then either call the energy system
 * directly or press buttons and let frames pass, and compare the result with the balancing values,
 * so most expectations follow a change of balance by themselves.
 */
#include "fight/combat/EnergySystem.h"
#include "core/balancing/GameVariables.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

namespace {

class Energy : public testing::Test
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(fight.RunToBell());
        // The pointer is borrowed from the fighter, so it is good only as long as the match in
        // this fixture.
        energy = fight.Fighter(1).MyEnergySystem();
        energy->m_energy = 0.0f;
    }

    RealFight fight;
    EnergySystem* energy = nullptr;
};

}

TEST_F(Energy, ComesWithTimeAndHits)
{
    // Sixty frames are one second, and the fill rate is energy per second, so the energy must now
    // equal the rate itself.
    fight.RunFrames(60);
    EXPECT_NEAR(energy->m_energy, GameVariables::Instance().GameplayVariables.m_fillRatePlayer, 0.0001f);
    energy->m_energy = 0.0f;
    energy->AddEnergyOnHit();
    EXPECT_FLOAT_EQ(energy->m_energy, GameVariables::Instance().GameplayVariables.energyOnHitMin);
    energy->m_energy = 8.5f; // so much energy that being hit brings no more
    energy->AddEnergyGotHit();
    EXPECT_EQ(energy->m_energy, 8.5f);
    // Starting from 8.5, five hits would lead past the maximum; the energy must stop exactly
    // there.
    for (int i = 0; i < 5; ++i) energy->AddEnergyOnHit();
    EXPECT_EQ(energy->m_energy, energy->m_maxEnergy);
}

TEST_F(Energy, ComesFasterForTheStronger)
{
    CharacterDetails& mine = *fight.Fighter(1).m_CharacterDetailsRef;
    mine.m_CharRatingClassBonus = 1000.0f;
    fight.Fighter(2).m_CharacterDetailsRef->m_CharRatingClassBonus = 0.0f;
    energy->AddEnergyOnDodge();
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    EXPECT_FLOAT_EQ(energy->m_energy, v.energyOnDodge * v.energyRatingGainAmt);
    // this fighter has a better rating than the opponent; the bonus for that applies to the energy that is gained and
    // to the energy that is spent
    energy->ConsumeEnergy(0.5f);
    // The bonus multiplies gain and cost alike: gain * bonus - 0.5 * bonus is (gain - 0.5) *
    // bonus.
    EXPECT_FLOAT_EQ(energy->m_energy, (v.energyOnDodge - 0.5f) * v.energyRatingGainAmt);
}

TEST_F(Energy, PaysForSpecials)
{
    fight.ComeTogether();
    energy->m_energy = 0.0f;
    fight.Press(1, eButton::MOVE_3);
    fight.RunFrames(10);
    // Without energy, the button must have no effect. The same press works below once there is
    // energy.
    EXPECT_FALSE(fight.Fighter(1).currentMove);
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_3);
    fight.RunFrames(10);
    EXPECT_TRUE(fight.Fighter(1).currentMove);
    // The limit is an inequality because time goes on adding energy during the ten frames.
    EXPECT_LT(energy->m_energy, energy->m_maxEnergy - 3.0f);
}

TEST_F(Energy, InEventMatchesDependsOnWhatIsLeftOfTheOpponent)
{
    const EVENT_ENERGY& rates = GameVariables::Instance().GameplayVariables.energyEventA;
    const float onHit = GameVariables::Instance().GameplayVariables.energyOnHitMin;
    GameManager::CurrentFight()->m_matchType = eMatchType::EVENT_A;
    HealthManager& opponent = *fight.Fighter(2).m_healthManager;
    // Returns the change of energy for a given share of the opponent's health. The health is set
    // first, since both the hit and the fill rate depend on it. Starting from 5 leaves room for a
    // loss as well as a gain.
    const auto afterASecondAndAHit = [&](float health) {
        opponent.m_CurrentHealth = health * opponent.m_FullHealth;
        energy->m_energy = 5.0f;
        energy->AddEnergyOnHit();
        fight.RunFrames(60);
        return energy->m_energy - 5.0f;
    };
    EXPECT_NEAR(afterASecondAndAHit(1.0f), onHit * 1.25f + rates.player.fillRate.fresh, 0.01f);
    // Half the health gives the factor halfway between the other two: (1.25 + 2.0) / 2 = 1.625.
    // Time takes energy away here, 0.45 in the second.
    EXPECT_NEAR(afterASecondAndAHit(0.5f), onHit * 1.625f - 0.45f, 0.01f);
    EXPECT_NEAR(afterASecondAndAHit(0.0f), onHit * 2.0f + rates.player.fillRateFinishHim, 0.01f);
    EnergySystem& theirs = *fight.Fighter(2).MyEnergySystem();
    theirs.m_energy = 5.0f;
    theirs.AddEnergyGotHit();
    EXPECT_LT(theirs.m_energy, 5.0f) << "a fighter who is struck should lose energy";
}

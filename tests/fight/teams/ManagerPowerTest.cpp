// The managers' help for the player's team, tested by the health and energy bars that it changes.
#include "fight/teams/ManagerPower.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "roster/managers/TeamManager.h"
#include "support/AbilityFight.h"

#include <gtest/gtest.h>

TEST(ManagerPower, MovesOneBarByItsPartOfTheWhole)
{
    AbilityFight fight;
    // Each row holds the power, the player whose bar it moves, and that player's expected energy
    // and health afterwards. All bars start at half, and a power of 0.2 moves one by a fifth of
    // the whole: 0.5 + 0.2 = 0.7 or 0.5 - 0.2 = 0.3.
    const std::tuple<eMgrStatsType, int, float, float> powers[] = {{eMgrStatsType::SPECIAL_BOOST, 1, 0.7f, 0.5f},
                                                                   {eMgrStatsType::SPECIAL_DRAIN, 2, 0.3f, 0.5f},
                                                                   {eMgrStatsType::INSTANT_HEAL, 1, 0.5f, 0.7f},
                                                                   {eMgrStatsType::SNEAK_ATTACK, 2, 0.5f, 0.3f}};
    for (const auto& [kind, player, energy, health] : powers) {
        for (int each : {1, 2}) {
            // Starts anew for each power, or the changes of the previous rows would add up.
            fight.EnergyOf(each).m_energy = fight.EnergyOf(each).m_maxEnergy / 2.0f;
            fight.HealthOf(each).m_CurrentHealth = fight.HealthOf(each).m_FullHealth / 2.0f;
        }
        // The detour through the code also checks that kind and amount survive it.
        ManagerPower::FromCode(ManagerPower{kind, 0.2f}.ToCode()).Apply();
        for (int each : {1, 2}) {
            const EnergySystem& bar = fight.EnergyOf(each);
            // The other player's bars must still be at half.
            EXPECT_NEAR(bar.m_energy / bar.m_maxEnergy, each == player ? energy : 0.5f, 1e-4f) << EnumText(kind);
            EXPECT_NEAR(fight.HealthOf(each).FactorHealth(), each == player ? health : 0.5f, 1e-4f) << EnumText(kind);
        }
    }
}

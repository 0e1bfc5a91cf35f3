/*
 * Checks upgrade costs and replay limits, which BalancingRules takes from GameVariables. That is
 * one instance for the whole program, so each test first resets it to its defaults.
 */
#include "player/BalancingRules.h"

#include "core/balancing/GameVariables.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"

#include <gtest/gtest.h>

using namespace BalancingRules;

TEST(BalancingRules, ExperienceCostsLessForItsOwnClass)
{
    GameVariables::Instance() = {};
    // For 100 points of this tier, the own class pays 110 instead of 150.
    EXPECT_EQ(GetCharacterUpgradeCost(eTierType::TIER_3, 100, false), 150);
    EXPECT_EQ(GetCharacterUpgradeCost(eTierType::TIER_3, 100, true), 110);
    // materials of this tier cost the same, whether or not they are for the wrestler's own class
    EXPECT_EQ(GetCharacterUpgradeCost(eTierType::TIER_7, 100, true), 150);
    EXPECT_EQ(GetManagerUpgradeCost(eMgrContractMatTier::CONTRACT_L, 5), 6);
    EXPECT_EQ(GetManagerUpgradeCost(eMgrContractMatTier::CONTRACT_4XL, 15), 16);
}

TEST(BalancingRules, HardFightsHaveLimitsOfTheirOwn)
{
    GameVariables::Instance() = {};
    // The three limits differ, so that reading the wrong one would show. INSANE_5 takes the epic
    // limit, and alliance events have their own hard limit.
    GameVariables::Instance().PvEModeConfig.HardReplayMax = 3;
    GameVariables::Instance().PvEModeConfig.EpicReplayMax = 5;
    GameVariables::Instance().m_AllianceEvtScoreConfig.HardReplayMax = 7;
    EXPECT_EQ(GetEventReplayMax(eGameMode::PVE_EVENT, eDifficulty::HARD), 3);
    EXPECT_EQ(GetEventReplayMax(eGameMode::PVE_EVENT, eDifficulty::INSANE_5), 5);
    EXPECT_EQ(GetEventReplayMax(eGameMode::ALLIANCE_EVENT, eDifficulty::HARD), 7);
    // Keeps these limits from reaching later tests.
    GameVariables::Instance() = {};
}

#include "fight/ai/TindraRandomAI.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

TEST(ComputerStrikes, BeginWithAStepIfTheOpponentIsTooFarAway)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    KRN::SetCPU(2, true);
    TindraRandomAI& computer = *TindraRandomAI::Of(2);
    computer.DisableAIDecisions(true);
    const ControlsScript& fighter = fight.Fighter(2);
    const auto isPlaying = [&] { return fighter.currentMove != nullptr; };
    fight.RunFrames(60); // the computer waits for the bell, and a moment longer
    ASSERT_GT(fighter.DistancePercent(), Hands::DISTANCE_STRIKE);
    computer.ExecuteDecision(eButton::TAP);
    ASSERT_TRUE(fight.RunUntil(isPlaying, 1.0f));
    EXPECT_EQ(fighter.currentMove->moveName, "DashForward");
    ASSERT_TRUE(fight.RunUntil([&] { return !isPlaying(); }, 1.0f));
    computer.ExecuteDecision(eButton::TAP);
    ASSERT_TRUE(fight.RunUntil(isPlaying, 1.0f));
    EXPECT_TRUE(ControlsScript::IsT2TAttack(*fighter.currentMove)) << fighter.DistancePercent();
}

TEST(ComputerStrikes, FollowAnOpponentWhomABlockHasFlungBack)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    KRN::SetCPU(2, true);
    TindraRandomAI& computer = *TindraRandomAI::Of(2);
    computer.DisableAIDecisions(true);
    fight.RunFrames(60);
    ASSERT_LE(fight.Fighter(2).DistancePercent(), Hands::DISTANCE_STRIKE);
    fight.Fighter(1).stun.gotBlockedStunTime = 0.5f;
    computer.ExecuteDecision(eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).currentMove != nullptr; }, 1.0f));
    EXPECT_EQ(fight.Fighter(2).currentMove->moveName, "DashForward");
}

TEST(ComputerStrikes, ChargeOnlyAfterAStepSinceTheFightWouldDropTheCharge)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    KRN::SetCPU(2, true);
    TindraRandomAI& computer = *TindraRandomAI::Of(2);
    computer.DisableAIDecisions(true);
    const ControlsScript& fighter = fight.Fighter(2);
    fight.RunFrames(60);
    computer.ExecuteDecision(eButton::DASH_FORWARD);
    fight.RunFrames(1);
    computer.SetCharge(true);
    ASSERT_TRUE(fight.RunUntil([&] { return fighter.currentMove != nullptr; }, 1.0f));
    EXPECT_FALSE(fighter.IsInCharge()) << "the step must not count as a charge";
    EXPECT_TRUE(fight.RunUntil([&] { return fighter.IsInCharge(); }, 1.0f));
    EXPECT_EQ(fighter.currentMove->m_basicType, eBasicMoveType::CHARGE);
}

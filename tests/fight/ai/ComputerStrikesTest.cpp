/*
 * Checks how the computer carries out a decision that can't be done at once. The fixture runs a
 * real fight to the bell, hands fighter 2 to the computer and turns its own decisions off. Each
 * test then gives it a button or a charge and watches which move begins.
 */
#include "fight/ai/TindraRandomAI.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

/// A fight in which the computer only does what the test decides for it.
class ComputerStrikes : public testing::Test
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(fight.RunToBell());
        KRN::SetCPU(2, true);
        Computer().DisableAIDecisions(true);
        fight.RunFrames(60); // the computer waits for the bell, and a moment longer
    }
    static TindraRandomAI& Computer() { return *TindraRandomAI::Of(2); }
    ControlsScript& Fighter() const { return fight.Fighter(2); }
    bool RunUntilMove()
    {
        return fight.RunUntil([&] { return Fighter().currentMove != nullptr; }, 1.0f);
    }

    RealFight fight;
};

TEST_F(ComputerStrikes, BeginWithAStepIfTheOpponentIsTooFarAway)
{
    // The test means something only if the fighters start out of reach.
    ASSERT_GT(Fighter().DistancePercent(), Hands::DISTANCE_STRIKE);
    Computer().ExecuteDecision(eButton::TAP);
    ASSERT_TRUE(RunUntilMove());
    EXPECT_EQ(Fighter().currentMove->moveName, "DashForward");
    // The step has to end first, or the next wait would find it still running and take it for the
    // strike.
    ASSERT_TRUE(fight.RunUntil([&] { return !Fighter().currentMove; }, 1.0f));
    Computer().ExecuteDecision(eButton::TAP);
    ASSERT_TRUE(RunUntilMove());
    EXPECT_TRUE(ControlsScript::IsT2TAttack(*Fighter().currentMove)) << Fighter().DistancePercent();
}

TEST_F(ComputerStrikes, ChargeOnlyAfterAStepSinceTheFightWouldDropTheCharge)
{
    Computer().ExecuteDecision(eButton::DASH_FORWARD);
    fight.RunFrames(1);
    Computer().SetCharge(true);
    ASSERT_TRUE(RunUntilMove());
    EXPECT_FALSE(Fighter().IsInCharge()) << "the step must not count as a charge";
    EXPECT_TRUE(fight.RunUntil([&] { return Fighter().IsInCharge(); }, 1.0f));
    EXPECT_EQ(Fighter().currentMove->m_basicType, eBasicMoveType::CHARGE);
}

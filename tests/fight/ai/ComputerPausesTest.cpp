// Times in which the computer decides nothing.
#include "fight/ai/TindraRandomAI.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <algorithm>

static bool HasPressed(int player)
{
    return std::ranges::any_of(Decisions::OfThisStep(), [=](const Decision& decision) {
        return decision.Player == player && decision.Kind == static_cast<int>(Decisions::Kind::Button);
    });
}

TEST(ComputerPauses, LastAsLongAsTheLongestOfThem)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    KRN::SetCPU(2, true);
    IComputerOpponent& computer = *IComputerOpponent::Of(2);
    computer.PauseDecisions(4.0f);
    computer.PauseDecisions(0.3f);
    EXPECT_FALSE(fight.RunUntil([] { return HasPressed(2); }, 3.9f))
        << "the shorter pause has ended the computer's longer one";
    EXPECT_TRUE(fight.RunUntil([] { return HasPressed(2); }, 10.0f));
}

/// In the round after a draw, no side may act before the bell. The computer that plays for the player could otherwise
/// strike before the opponent may.
TEST(ComputerPauses, EndForBothSidesAfterTheBell)
{
    RealFight fight;
    for (int player : {1, 2}) KRN::SetCPU(player, true);
    ASSERT_TRUE(fight.RunToBell());
    KRN::SetTimer(0.1f);
    ASSERT_TRUE(fight.RunUntil([] { return KRN::config->currentRound == 2; }, 30.0f));
    bool hasPressed = false;
    ASSERT_TRUE(fight.RunUntil(
        [&] {
            const bool hasBegun = KRN::MyLevelManager->m_fightStarted;
            hasPressed |= !hasBegun && (HasPressed(1) || HasPressed(2));
            return hasBegun;
        },
        30.0f));
    EXPECT_FALSE(hasPressed);
}

/*
 * Checks that the computer's difficulty rises with the player's winning streak and with a weaker
 * player rating, under both settings of the formula, and that streaks and fixed values give exact
 * results in events.
 */
#include "fight/ai/AIDifficultyFormula.h"

#include "core/balancing/GameVariables.h"

#include <gtest/gtest.h>

TEST(AIDifficulty, FollowsThePlayersRecord)
{
    EPISODE_AI_CONFIG& config = GameVariables::Instance().StoryModeConfig.AIConfig;
    for (const bool isNew : {false, true}) {
        // This is the shared configuration, and the loop leaves the switch on for the cases after
        // it.
        config.UseNewAIDifficulty = isNew;
        const AIDifficultyFormula even{.mode = eGameMode::STORY_MODE, .opponentRating = 300, .playerRating = 300};
        AIDifficultyFormula winner = even, weak = even;
        winner.winStreak = 5;
        weak.playerRating = 250;
        EXPECT_GT(winner.Calculate(), even.Calculate()) << isNew;
        EXPECT_GT(weak.Calculate(), even.Calculate()) << isNew;
    }
    // A difficulty that depends only on the player's streaks.
    config.EventNew = {1.0f, 1.0f, 0.0f, 5, 0, 0, 0, 0, 0, 0, 0, 0};
    // Wins and losses offset each other: 2 and 1 give 20. Seven in a row stop at 100 or -100.
    for (const auto& [wins, losses, difficulty] : {std::tuple(2, 1, 20), {7, 0, 100}, {0, 7, -100}}) {
        const AIDifficultyFormula streak{.mode = eGameMode::PVE_EVENT, .winStreak = wins, .lossStreak = losses};
        EXPECT_EQ(streak.Calculate(), difficulty);
    }
    // An event may set a fight's difficulty itself, the story may not.
    EXPECT_EQ((AIDifficultyFormula{.mode = eGameMode::PVE_EVENT, .fixedDifficulty = 40}.Calculate()), 40);
    EXPECT_NE((AIDifficultyFormula{.mode = eGameMode::STORY_MODE, .fixedDifficulty = 40}.Calculate()), 40);
}

#include "player/drills/RecommendationEngine.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/TrainingProgressStore.h"
#include "player/drills/TrainingSessionStore.h"

#include <gtest/gtest.h>

TEST(Drills, RecommendTheFirstOneThatThereIs)
{
    ScenarioDB drills;
    drills.scenarios = {{.id = "blows", .recommendedNext = {"lost", "", "pins"}}, {.id = "pins"}};
    const ScenarioDef &blows = drills.scenarios[0], &pins = drills.scenarios[1];
    EXPECT_EQ(RecommendationEngine::GetRecommendedNext(&blows, drills), &pins);
    EXPECT_EQ(RecommendationEngine::GetRecommendedNext(&pins, drills), &blows);
    EXPECT_EQ(RecommendationEngine::GetRecommendedNext(nullptr, drills), &blows);
    EXPECT_EQ(RecommendationEngine::GetRecommendedNext(&blows, ScenarioDB()), nullptr);
    EXPECT_TRUE(blows.IsUnlocked());
    EXPECT_FALSE(ScenarioDef{.unlockLevel = 1}.IsUnlocked()) << "nobody plays";
}

TEST(Drills, CountAttemptsOfOneDrillAtATime)
{
    TrainingSessionStore::EnsureSessionFor("blows");
    for (const bool success : {true, true, false})
        TrainingSessionStore::RecordAttempt(success, success ? FailReason::MissedInput : FailReason::TimeExpired);
    TrainingSessionStore::EnsureSessionFor("blows");
    EXPECT_NEAR(TrainingSessionStore::SuccessPercentage(), 66.67f, 0.01f);
    EXPECT_EQ(TrainingSessionStore::BestStreak, 2);
    EXPECT_EQ(TrainingSessionStore::CurrentStreak, 0);
    EXPECT_EQ(TrainingSessionStore::LastFailReason, FailReason::TimeExpired);
    TrainingSessionStore::EnsureSessionFor("pins");
    EXPECT_EQ(TrainingSessionStore::Attempts, 0);
    EXPECT_EQ(TrainingSessionStore::SuccessPercentage(), 0.0f);
}

TEST(Drills, AreRememberedOnceTheyWereWon)
{
    TrainingProgressStore::MarkCompleted("blows");
    TrainingProgressStore::MarkCompleted("");
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("blows"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted("pins"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted(""));
}

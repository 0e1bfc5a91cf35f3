#include "player/drills/RecommendationEngine.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/TrainingProgressStore.h"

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

TEST(Drills, AreRememberedOnceTheyWereWon)
{
    TrainingProgressStore::MarkCompleted("blows");
    TrainingProgressStore::MarkCompleted("");
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("blows"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted("pins"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted(""));
}

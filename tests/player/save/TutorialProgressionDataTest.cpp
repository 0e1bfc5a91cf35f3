/*
 * Checks the list of finished lessons: their order, how it is written and read, and which entries
 * are dropped when it is loaded. A list that names all lessons is treated specially, and IsKnown
 * tells a list that was read from one that was absent or damaged.
 */
#include "player/save/TutorialProgressionData.h"

#include "engine/data/Json.h"

#include <gtest/gtest.h>

TEST(TutorialProgressionData, KeepsTheStepsInTheirOrder)
{
    TutorialProgressionData tutorials;
    EXPECT_TRUE(tutorials.GetTutorialComplete(eTutorial::NONE));
    EXPECT_FALSE(tutorials.GetTutorialComplete(eTutorial::STORY_1));
    for (eTutorial step : {eTutorial::STORY_1, eTutorial::GAMEPLAY_1, eTutorial::STORY_1})
        tutorials.SetTutorialComplete(step);
    // STORY_1 is 2 and was finished first. Finishing it again neither adds it twice nor moves it.
    EXPECT_EQ(tutorials.Pack().Write(), "[2,0]");
    TutorialProgressionData read;
    // Numbers in quotes are accepted, and repeated ones are dropped.
    read.Load(*Json::Parse(R"([2, "0", 2])"));
    EXPECT_EQ(read.Pack(), tutorials.Pack());
    EXPECT_EQ(TutorialProgressionData::GetTutorial("STORY_2"), eTutorial::STORY_2);
    EXPECT_EQ(TutorialProgressionData::GetTutorial("story_2"), eTutorial::NONE);
}

/// Earlier versions marked all sixteen lessons as done, even those that were only added later. Players must still get
/// these.
TEST(TutorialProgressionData, TakesBackWhatNobodyHasPlayed)
{
    Json all = Json::List();
    for (int step = 0; step < static_cast<int>(eTutorial::MAX); ++step) all.Add(step);
    TutorialProgressionData old, fresh, damaged;
    EXPECT_TRUE(old.Load(all));
    EXPECT_TRUE(old.GetTutorialComplete(eTutorial::UPGRADE_1));
    for (const eTutorial step : {eTutorial::STORY_3, eTutorial::ALLIANCE_1, eTutorial::ALLIANCE_2})
        EXPECT_FALSE(old.GetTutorialComplete(step));
    // A missing list is no error, but nothing is known from it either.
    EXPECT_TRUE(fresh.Load(Json()));
    EXPECT_FALSE(damaged.Load(Json("?")));
    EXPECT_TRUE(old.IsKnown() && !fresh.IsKnown() && !damaged.IsKnown());
}

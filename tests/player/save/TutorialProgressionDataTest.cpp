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
    EXPECT_EQ(tutorials.Pack().Write(), "[2,0]");
    TutorialProgressionData read;
    read.Load(*Json::Parse(R"([2, "0", 2])"));
    EXPECT_EQ(read.Pack(), tutorials.Pack());
    EXPECT_EQ(TutorialProgressionData::GetTutorial("STORY_2"), eTutorial::STORY_2);
    EXPECT_EQ(TutorialProgressionData::GetTutorial("story_2"), eTutorial::NONE);
}

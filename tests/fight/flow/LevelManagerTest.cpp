#include "fight/flow/LevelManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <gtest/gtest.h>

TEST(LevelManager, CountsDownWithTheFramesOrWithTheStepsOfARun)
{
    LevelManager& level = SceneObject::Create("LevelManagers").Add<LevelManager>();
    level.lastToeToToePlayTime = 1.0f;
    Loop::Frame(0.25f);
    EXPECT_FLOAT_EQ(level.lastToeToToePlayTime, 0.75f);

    DeterminismMode::DrivesRenderTickers = true;
    Loop::Frame(0.25f);
    EXPECT_FLOAT_EQ(level.lastToeToToePlayTime, 0.75f);
    level.DeterminismFixedTick();
    EXPECT_FLOAT_EQ(level.lastToeToToePlayTime, 0.73f);
}

/// Points of some events depend on it.
TEST(LevelManager, CountsNoPauses)
{
    LevelManager& level = SceneObject::Create("LevelManagers").Add<LevelManager>();
    EXPECT_EQ(level.GetFightSeconds(), 0.0);
    level.TellStart();
    Loop::Frame(0.25f);
    Time::SetScale(0.0f);
    for (int i = 0; i < 100; ++i) Loop::Frame(0.25f);
    Time::SetScale(1.0f);
    Loop::Frame(0.25f);
    EXPECT_NEAR(level.GetFightSeconds(), 0.5, 0.001);
}

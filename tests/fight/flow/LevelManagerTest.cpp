#include "fight/flow/LevelManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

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

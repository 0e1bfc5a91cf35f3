#include "fight/flow/LevelManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Missing.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/TaughtFight.h"
#include "support/Mishaps.h"
#include "support/RealFight.h"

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

/// Some events give points for a short fight, so pauses must not count.
TEST(LevelManager, CountsNoPauses)
{
    LevelManager& level = SceneObject::Create("LevelManagers").Add<LevelManager>();
    EXPECT_EQ(level.GetFightSeconds(), 0.0);
    level.ReportStart();
    Loop::Frame(0.25f);
    Time::SetScale(0.0f);
    for (int i = 0; i < 100; ++i) Loop::Frame(0.25f);
    Time::SetScale(1.0f);
    Loop::Frame(0.25f);
    EXPECT_NEAR(level.GetFightSeconds(), 0.5, 0.001);
}

TEST(MatchEnd, ComesWhateverFailsInIt)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    Mishaps::Expect();
    bool isHeard = false;
    const Connection mode = KRN::OnGameEnds.Connect([&](auto&&...) { ThrowMissing((isHeard = true, "a table")); });
    // if an earlier handler throws, the one that leads to the results must still run
    EXPECT_NO_THROW(KRN::FireGameEnds(KRN::GetPlayer1(), KRN::GetPlayer2()));
    EXPECT_TRUE(isHeard);
    EXPECT_FALSE(KRN::OnGameEnds.Any());
}

/// If a lesson changes the speed of time while the fight is paused, the fight must stay paused.
TEST(TaughtFight, LeavesAPauseAlone)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    TaughtFight lesson;
    KRN::PauseGame(true);
    lesson.SetPace(0.25f);
    EXPECT_TRUE(KRN::isPaused());
    KRN::PauseGame(false);
    EXPECT_FLOAT_EQ(Time::Scale(), 0.25f * KRN::config->gameSpeed);
}

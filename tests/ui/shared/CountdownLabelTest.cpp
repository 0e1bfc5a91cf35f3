/*
 * Checks what a countdown label does when its time is over and how it writes the time that is
 * left. The end is given in seconds on the clock of GameManager, and the callback that goes with
 * it may start the next countdown on the same label.
 */
#include "ui/shared/CountdownLabel.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

/// When an offer ends, the label shows the next one, which may have ended in the same second.
TEST(CountdownLabel, MayBeFollowedByOneThatHasEndedToo)
{
    SceneObject& object = SceneObject::Create("labelTime", &UiRoot::Get().Object());
    object.Add<Label>();
    auto& countdown = object.Add<CountdownLabel>();
    int ended = 0;
    std::function<void()> showNext = [&] {
        ++ended;
        countdown.Show(1, showNext);
    };
    // An end of 1 has passed already, yet Show doesn't call back itself: that happens in the
    // frames below. Three frames may bring at most three calls, so a callback that calls Show
    // again can't run in circles within one frame.
    countdown.Show(1, showNext);
    EXPECT_EQ(ended, 0);
    UiPlayer::RunFrames(3);
    EXPECT_GE(ended, 2);
    EXPECT_LE(ended, 3);
    object.DestroyNow();
}

TEST(CountdownLabel, LeavesOutSecondsWhereDaysHaveLittleRoom)
{
    SceneObject& object = SceneObject::Create("labelTime", &UiRoot::Get().Object());
    auto& label = object.Add<Label>();
    auto& countdown = object.Add<CountdownLabel>();
    countdown.isShort = true;
    constexpr int64_t hour = 3600, day = 24 * hour, halfAnHour = hour / 2;
    // The extra half hour keeps the hour from changing while the test runs.
    countdown.Show(GameManager::TimeInSeconds() + 25 * day + 19 * hour + halfAnHour);
    EXPECT_EQ(label.Text(), "25d 19h");
    countdown.Show(GameManager::TimeInSeconds() + 2 * hour + halfAnHour);
    EXPECT_TRUE(label.Text().ends_with("s")) << label.Text();
    object.DestroyNow();
}

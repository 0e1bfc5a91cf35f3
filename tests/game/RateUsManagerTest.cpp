#include "game/RateUsManager.h"

#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"

#include <gtest/gtest.h>

TEST(RateUsManager, AsksNowAndThenUntilThePlayerHasAnswered)
{
    double now = 5000.0;
    DateTime::SetClock([&] { return DateTime::FromUnixSeconds(now); });
    Preferences::DeleteAll();
    RateUsManager prompt;
    prompt.rateLaterCount = 1;
    EXPECT_FALSE(prompt.MayAsk()); // he hasn't fought yet
    prompt.CountFight();
    prompt.CountFight();
    EXPECT_TRUE(prompt.MayAsk());
    prompt.Later();
    EXPECT_FALSE(prompt.MayAsk());
    prompt.Save();

    RateUsManager later; // in the next run
    later.rateLaterCount = 1;
    later.Load();
    EXPECT_FALSE(later.MayAsk());
    now += 60.0;
    EXPECT_TRUE(later.MayAsk());
    later.Later(); // once too often
    now += 1e6;
    EXPECT_FALSE(later.MayAsk());
    RateUsManager::DeletePrefs();
    EXPECT_TRUE(later.MayAsk());
    Preferences::DeleteAll();
    DateTime::SetClock({});
}

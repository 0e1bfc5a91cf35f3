#include "player/save/SaveNews.h"

#include "player/save/SyncInfo.h"

#include <gtest/gtest.h>

/// What counts against a save that another of his devices has sent meanwhile.
TEST(SaveNews, IsWhatHeHasWonSinceTheServersHadIt)
{
    const auto save = [](double progression, double seconds) {
        return SyncInfo{.userName = "Oak", .progression = progression, .timeStampSec = seconds};
    };
    SaveNews news;
    news.Arrive(save(10.0, 100.0));
    news.GainWithTime(5.0);
    news.Write();
    EXPECT_FALSE(news.IsMoreThan(save(15.0, 300.0), save(11.0, 200.0)))
        << "he has only touched it, and a case has filled";
    EXPECT_TRUE(news.IsMoreThan(save(17.0, 300.0), save(11.0, 200.0)));
    EXPECT_FALSE(news.IsMoreThan(save(15.0, 300.0), save(4.0, 200.0))) << "an earlier save was given back to him";
    EXPECT_TRUE(news.IsMoreThan(save(15.0, 300.0), save(4.0, 50.0))) << "the servers have lost what came last";
}

#include "player/save/SaveNews.h"

#include "player/save/TwoSaves.h"

#include <gtest/gtest.h>

/// The game remembers which progress the servers have. The next start uses this to tell whether the newer progress is
/// on this device or at the servers.
TEST(SaveNews, RememberWhatTheServersHave)
{
    const auto save = [](double progression, double seconds) {
        return SyncInfo{.userName = "Oak", .progression = progression, .timeStampSec = seconds};
    };
    const auto recalled = [](const SyncInfo& theirs = {}) {
        TwoSaves saves{.theirs = {theirs, {}}};
        SaveNews::RecallSentSaves(saves);
        return saves;
    };
    SaveNews news;
    news.OnSameSave(save(10.0, 100.0));
    news.GainWithTime(5.0);
    news.OnSaveWritten();
    news.OnSending(save(16.0, 200.0));
    EXPECT_TRUE(recalled().common.IsSameAs(save(10.0, 100.0))) << "they haven't answered yet";
    news.OnSending(save(16.0, 300.0));
    for (const double seconds : {200.0, 300.0})
        EXPECT_TRUE(recalled(save(16.0, seconds)).sent.IsSameAs(save(16.0, seconds))) << "they may have that one";
    EXPECT_FALSE(recalled(save(16.0, 250.0)).sent.IsOfAccount()) << "that was sent by another device";
    EXPECT_EQ(recalled().gained, 5.0);
    news.OnSameSave(save(16.0, 200.0));
    EXPECT_TRUE(recalled().common.IsSameAs(save(16.0, 200.0)));
    EXPECT_EQ(recalled().gained, 0.0) << "the servers have that, too";
}

/*
 * Checks how the summary of a save is written as one line and read back, when two summaries belong
 * to the same account, and which of them is newer.
 */
#include "player/save/SyncInfo.h"

#include <gtest/gtest.h>

TEST(SyncInfo, IsKeptInOneLine)
{
    SyncInfo info{"id7", "Kim", 3, 12.5, 1'700'000'000.0};
    EXPECT_EQ(info.Pack(), "Kim#1700000000#0#0#12.500000#id7#3#");
    SyncInfo read;
    EXPECT_TRUE(read.Load(info.Pack()));
    EXPECT_EQ(read.Pack(), info.Pack());
    EXPECT_TRUE(read.Load("Lee#5"));
    // A shorter line replaces only the fields it has, here the name and the time. The others keep
    // their values.
    EXPECT_EQ(read.Pack(), "Lee#5#0#0#12.500000#id7#3#");
    // The time isn't a number, so the line is refused and the object is flagged.
    EXPECT_FALSE(read.Load("Lee#soon#1"));
    EXPECT_TRUE(read.bIsFlagged);
}

TEST(SyncInfo, AnAccountIsKnownByItsIdAndElseByItsName)
{
    auto matches = [](const char* id, const char* name) {
        return SyncInfo{.uniqueID = id, .userName = name}.IsMatched({.uniqueID = "1", .userName = "Kim"});
    };
    EXPECT_TRUE(matches("1", "Lee"));
    EXPECT_TRUE(matches("2", "Kim"));
    EXPECT_TRUE(matches("2", "kim")) << "servers take them for the same";
    EXPECT_FALSE(matches("2", "Lee"));
    EXPECT_FALSE(matches("", ""));
}

TEST(SyncInfo, TheCopyThatIsLaterOrFurtherOnWins)
{
    SyncInfo own{.userName = "Kim", .progression = 40, .timeStampSec = 100};
    auto isTaken = [&](const char* name, double progression, double time) {
        return own.IsOutdatedBy({.userName = name, .progression = progression, .timeStampSec = time});
    };
    EXPECT_FALSE(isTaken("Kim", 40, 100));
    EXPECT_FALSE(isTaken("Kim", 39, 99));
    EXPECT_TRUE(isTaken("Kim", 41, 90));
    // Later is enough even with less progress, and further is enough even if earlier.
    EXPECT_TRUE(isTaken("Kim", 30, 101));
    EXPECT_TRUE(isTaken("Lee", 0, 0));
}

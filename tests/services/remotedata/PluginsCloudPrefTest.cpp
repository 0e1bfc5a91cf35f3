/*
 * Exercises the static calls of PluginsCloudPref together with a derived object that records what
 * is sent. The static calls keep values while such an object lives, and a later object finds them
 * again. Merging compares the syncTime of both sides and also drops keys of rewards that the inbox
 * knows to be over.
 */
#include "services/remotedata/PluginsCloudPref.h"

#include "services/liveops/Inbox.h"
#include "support/servers/RemoteDataServer.h"

namespace {

struct Cloud : PluginsCloudPref
{
    PrefValues::Dictionary sent;
    // Each call overwrites sent, so its size is the number of entries in the latest sync, not the
    // number of syncs.
    void SyncDataWithCloudPref(const PrefValues::Dictionary& data) override { sent = data; }
};

}

TEST(PluginsCloudPref, KeepsNothingWithoutACloud)
{
    PluginsCloudPref::SetStringInCloud("7_isCollected", "yes");
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("7_isCollected"), "");
}

TEST(PluginsCloudPref, EveryChangeReachesTheCloudAndTheNextRun)
{
    {
        Cloud cloud;
        PluginsCloudPref::SetStringInCloud("7_isCollected", "yes");
        PluginsCloudPref::SetStringInCloud("17_isVisited", "yes");
        PluginsCloudPref::SetStringInCloud("8_isVisited", "no");
        // The text may stand anywhere in a key: "17_isVisited" contains "7_" and goes together
        // with "7_isCollected", which leaves one entry.
        PluginsCloudPref::DeleteKeysContains("7_");
        EXPECT_EQ(cloud.sent.size(), 1u);
    }
    Cloud nextRun;
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("8_isVisited"), "no");
}

TEST(PluginsCloudPref, TheNewerSideWinsOnce)
{
    // The cloud has to be strictly newer than the local time 5: 6 wins, while 5 and 4 lose. This
    // decides just the key both sides have; "mine" and "theirs" survive either way.
    for (auto [cloudTime, expected] : {std::pair{"6", "cloud"}, {"5", "local"}, {"4", "local"}}) {
        Cloud cloud;
        PluginsCloudPref::UpdateLocalSyncTimeInPref("5");
        PluginsCloudPref::SetStringInCloud("both", "local");
        PluginsCloudPref::SetStringInCloud("mine", "local");
        cloud.MergerLocalAndCloudPrefData({{"syncTime", cloudTime}, {"both", "cloud"}, {"theirs", "cloud"}});
        // A second merge into the same object changes nothing, even with the newer time 9.
        cloud.MergerLocalAndCloudPrefData({{"syncTime", "9"}, {"both", "again"}});
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("both"), expected) << cloudTime;
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("mine"), "local");
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("theirs"), "cloud");
    }
}

TEST(PluginsCloudPref, ForgetsRewardsThatAreOver)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    ProjectManager::GetInstance().inboxSystemUrl = server.Url("/inbox");
    server.Answer(R"({"status":"ok","rewardVersion":"1","serverTime":5000,"rewardResponseList":[)"
                  R"({"rwd_id":7,"expire_ts":4000},{"rwd_id":17,"expire_ts":9000000}]})",
                  "/inbox");
    bool isDone = false;
    Inbox::RefreshServerInboxData([&] { isDone = true; }, "English");
    ASSERT_TRUE(RunFramesUntil([&] { return isDone; }));
    Cloud cloud;
    // At server time 5000 reward 7, which ended at 4000, is over and reward 17 is not. The id must
    // match as a whole, or "17_isCollected" would go as well.
    cloud.MergerLocalAndCloudPrefData({{"7_isCollected", "yes"}, {"17_isCollected", "yes"}});
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("7_isCollected"), "");
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("17_isCollected"), "yes");
    EXPECT_EQ(cloud.sent.size(), 1u);
}

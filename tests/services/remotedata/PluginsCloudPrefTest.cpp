#include "services/remotedata/PluginsCloudPref.h"

#include <gmock/gmock.h>

namespace {

struct Cloud : PluginsCloudPref
{
    PrefValues::Dictionary sent;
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
        PluginsCloudPref::DeleteKeysContains("7_");
        EXPECT_EQ(cloud.sent.size(), 1u);
    }
    Cloud nextRun;
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("8_isVisited"), "no");
}

TEST(PluginsCloudPref, TheNewerSideWinsOnce)
{
    for (auto [cloudTime, expected] : {std::pair{"6", "cloud"}, {"5", "local"}, {"4", "local"}}) {
        Cloud cloud;
        PluginsCloudPref::UpdateLocalSyncTimeInPref("5");
        PluginsCloudPref::SetStringInCloud("both", "local");
        PluginsCloudPref::SetStringInCloud("mine", "local");
        cloud.MergerLocalAndCloudPrefData({{"syncTime", cloudTime}, {"both", "cloud"}, {"theirs", "cloud"}});
        cloud.MergerLocalAndCloudPrefData({{"syncTime", "9"}, {"both", "again"}});
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("both"), expected) << cloudTime;
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("mine"), "local");
        EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("theirs"), "cloud");
    }
}

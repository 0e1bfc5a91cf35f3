/*
 * Packs a stored string to JSON, wipes the store, and loads the string back through a second
 * SavedCloudPref.
 */
#include "online/SavedCloudPref.h"

#include <gtest/gtest.h>

TEST(SavedCloudPref, ComesToAnotherDeviceWithTheSave)
{
    std::string saved;
    {
        SavedCloudPref here;
        PluginsCloudPref::SetStringInCloud("7_isCollected", "yes");
        saved = here.Pack().Write();
    }
    PluginsCloudPref::DeleteAll();
    SavedCloudPref there;
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("7_isCollected"), "");
    // JSON that is a mere number is no save and is refused.
    EXPECT_FALSE(there.Load(7));
    EXPECT_TRUE(there.Load(*Json::Parse(saved)));
    EXPECT_EQ(PluginsCloudPref::GetStringFromCloud("7_isCollected"), "yes");
}

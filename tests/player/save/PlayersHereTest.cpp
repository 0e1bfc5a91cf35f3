#include "player/save/PlayersHere.h"
#include "engine/data/Preferences.h"
#include "player/save/SyncInfo.h"

#include <gtest/gtest.h>

TEST(PlayersHere, HaveEachHisOwnWhateverServersCallThem)
{
    const std::string ann = "../../ann", beth = "b/e+th";
    Preferences::SetText(SyncInfo::saveKey, SyncInfo{.uniqueID = ann}.Pack());
    Preferences::SetInt("Fans", 5);
    PlayersHere::Change(beth);
    EXPECT_FALSE(Preferences::Has("Fans"));
    Preferences::SetText(SyncInfo::saveKey, SyncInfo{.uniqueID = beth}.Pack());
    const std::vector<PlayersHere::Player> others = PlayersHere::WhoMayBe("somebody");
    ASSERT_EQ(others.size(), 1u);
    EXPECT_EQ(others.front().id, ann);
    PlayersHere::Change(ann);
    EXPECT_EQ(Preferences::GetInt("Fans"), 5);
    Preferences::DeleteAll();
}

#include "player/save/ReplacedSaves.h"

#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"

#include <gtest/gtest.h>

/// An earlier version kept a copy of each replaced save. A server has replaced the player's save by empty ones again
/// and again. The many empty copies must not push out the one that the player misses.
TEST(ReplacedSaves, KeepTheOneThatThePlayerMisses)
{
    const auto put = [](int time, const char* level) {
        const std::string name = "replaced/" + std::to_string(1'000'000'000'000 + time) + ".json";
        const Json save =
            Json::Members{{"syncInfo", Json("Oak#1#0#0#1#id#2#").Write()}, {"Xp_Level", Json(level).Write()}};
        EXPECT_TRUE(Storage::Write(name, save.Write()));
    };
    put(0, "30");
    for (int i = 1; i < 100; ++i) put(i, "1");
    const Json now = Json::Members{{"syncInfo", "Oak#9#0#0#9#id#2#"}, {"Xp_Level", "1"}};
    const auto findBetter = [](const Json& than) {
        return ReplacedSaves::FindBetter(than, {"syncInfo", "Xp_Level"}, [](const Json& save) {
            return SavedProgress{.level = Text::ToInt(save["Xp_Level"].Text()).value_or(0)};
        });
    };
    EXPECT_EQ(findBetter(now)["Xp_Level"].Text(), "30");
    EXPECT_LE(Storage::List("replaced").size(), 6u);
    ReplacedSaves::StoreCopy(Json::Members{{"syncInfo", "Oak#9#0#0#9#id#2#"}, {"Xp_Level", "40"}});
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_EQ(findBetter(now)["Xp_Level"].Text(), "40") << "the player has turned that one down";
    EXPECT_TRUE(findBetter(Json::Members{{"syncInfo", "Elm#9#0#0#9#other#2#"}}).IsNull());
    ReplacedSaves::MarkAsAsked();
    EXPECT_TRUE(findBetter(now).IsNull());
}

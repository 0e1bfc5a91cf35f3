#include "player/save/ReplacedSaves.h"

#include "engine/data/Storage.h"

#include <gtest/gtest.h>

/// A server has emptied his save again and again, when nobody counted the copies.
TEST(ReplacedSaves, KeepTheOneThatHeMisses)
{
    const auto put = [](int time, const char* level) {
        const std::string name = "replaced/" + std::to_string(1'000'000'000'000 + time) + ".json";
        const Json save = Json::Members{{"syncInfo", Json("Oak#1#0#0#1#id#2#").Write()},
                                        {"Xp_Level", Json("0|" + std::string(level) + "|0").Write()}};
        EXPECT_TRUE(Storage::Write(name, save.Write()));
    };
    put(0, "30");
    for (int i = 1; i < 100; ++i) put(i, "1");
    const Json now = Json::Members{{"syncInfo", "Oak#9#0#0#9#id#2#"}, {"Xp_Level", "0|1|0"}};
    const std::vector<std::string> sections = {"syncInfo", "Xp_Level"};
    EXPECT_EQ(ReplacedSaves::FindBetter(now, sections)["Xp_Level"].Text(), "0|30|0");
    EXPECT_LE(Storage::List("replaced").size(), 6u);
    EXPECT_TRUE(ReplacedSaves::FindBetter(Json::Members{{"syncInfo", "Elm#9#0#0#9#other#2#"}}, sections).IsNull());
    ReplacedSaves::HasAsked();
    EXPECT_TRUE(ReplacedSaves::FindBetter(now, sections).IsNull());
}

/*
 * Goes through all switches of the settings and checks that each has a text to show, and that no
 * two share a name or a key.
 */
#include "player/save/GameSettingsData.h"

#include "engine/data/Texts.h"

#include <gtest/gtest.h>
#include <set>

TEST(GameSettings, HaveANameForThePlayerAndAKeyOfTheirOwn)
{
    std::set<std::string_view> widgets, keys;
    for (const GameSettingsData::Switch& each : GameSettingsData::Switches()) {
        EXPECT_TRUE(Texts::Has(each.textKey)) << "its row on the screen would be empty: " << each.name;
        EXPECT_TRUE(widgets.insert(each.name).second) << each.name;
        EXPECT_TRUE(keys.insert(each.key).second) << "two settings would overwrite each other: " << each.key;
    }
}

/*
 * Checks that players who share a device keep separate saves. ChangeTo puts the current
 * preferences away under the player's id and brings in those of the next one, while the device's
 * settings stay. The tests tell the saves apart by the number under "Fans". They also block files
 * on the disk, to see that a failed change loses nothing.
 */
#include "player/save/PlayersHere.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "player/save/GameSettingsData.h"
#include "player/save/SyncInfo.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

TEST(PlayersHere, HaveSeparateSavesWhateverServersCallThem)
{
    // As plain file names, these ids would lead out of the folder or into another one, so they
    // must be turned into something else and still be read back exactly.
    const std::string ann = "../../ann", beth = "b/e+th";
    Preferences::SetText(SyncInfo::saveKey, SyncInfo{.uniqueID = ann}.Pack());
    Preferences::SetInt("Fans", 5);
    PlayersHere::StoreNetworkId("ann's", "Ann");
    EXPECT_EQ(PlayersHere::Current().id, ann);
    EXPECT_EQ(PlayersHere::Current().networkId, "ann's");
    PlayersHere::ChangeTo(beth);
    EXPECT_EQ(PlayersHere::Current().id, beth);
    EXPECT_TRUE(PlayersHere::Current().isGuest) << "no server has let her in";
    EXPECT_FALSE(Preferences::Has("Fans"));
    Preferences::SetText(SyncInfo::saveKey, SyncInfo{.uniqueID = beth}.Pack());
    // Ann belongs to another network id, and Beth is the current player, who isn't listed.
    EXPECT_TRUE(PlayersHere::PlayersOfNetwork("somebody").empty());
    const std::vector<PlayersHere::Player> others = PlayersHere::PlayersOfNetwork("ann's");
    ASSERT_EQ(others.size(), 1u);
    EXPECT_EQ(others.front().id, ann);
    PlayersHere::ChangeTo(ann);
    EXPECT_EQ(Preferences::GetInt("Fans"), 5);
    Preferences::DeleteAll();
}

TEST(PlayersHere, LeaveTheDevicesSettingsAlone)
{
    for (const GameSettingsData::Switch& setting : GameSettingsData::Switches()) Preferences::SetInt(setting.key, 0);
    PlayersHere::ChangeTo("beth");
    for (const GameSettingsData::Switch& setting : GameSettingsData::Switches())
        EXPECT_TRUE(Preferences::Has(setting.key)) << setting.key;
    Preferences::DeleteAll();
}

TEST(PlayersHere, LoseNothingToADiskThatRefusesTheChange)
{
    const std::string ann = Storage::PathOf("players/ann.json"), before = Storage::PathOf("Preferences.json.previous");
    Preferences::SetText(SyncInfo::saveKey, SyncInfo{.uniqueID = "ann"}.Pack());
    Preferences::SetInt("Fans", 5);
    // A folder that isn't empty can't be replaced by a file, so this makes the write fail.
    std::filesystem::create_directories(ann + ".previous/in the way");
    EXPECT_FALSE(PlayersHere::StoreCurrent());
    EXPECT_FALSE(KeptFiles::IsRefused())
        << "the player stays and has been told, so the refusal shouldn't be told again";
    EXPECT_EQ(Preferences::GetInt("Fans"), 5);
    std::filesystem::remove_all(ann + ".previous");
    EXPECT_TRUE(PlayersHere::StoreCurrent());

    PlayersHere::ChangeTo("beth");
    std::filesystem::remove_all(before);
    // Now the way of the preferences is blocked instead. Ann's values are loaded but can't be
    // written there, so her own file has to stay until they are.
    std::filesystem::create_directories(before + "/in the way");
    PlayersHere::ChangeTo("ann");
    EXPECT_FALSE(PlayersHere::StoreCurrent());
    EXPECT_TRUE(std::filesystem::exists(ann)) << "nothing else on the disk has her save";
    std::filesystem::remove_all(before);
    EXPECT_TRUE(KeptFiles::Finish());
    Preferences::DeleteAll();
}

TEST(PlayersHere, LeaveEachGuestASave)
{
    // In earlier versions, all guests shared this file.
    ASSERT_TRUE(Storage::Write("players/guest.json", R"({"Fans": 5})"));
    // These belong to whoever is current before the first change, a player without an id.
    Preferences::SetInt("Fans", 6);
    // players whom no server has admitted yet
    for (const char* player : {"ann", "beth", ""}) PlayersHere::ChangeTo(player);
    EXPECT_FALSE(Preferences::Has("Fans")) << "that is another guest";
    Preferences::SetInt("Fans", 7);
    PlayersHere::ChangeTo("ann");
    std::multiset<int> fans;
    for (const PlayersHere::Player& other : PlayersHere::PlayersOfNetwork("somebody")) {
        PlayersHere::ChangeTo(other.id);
        fans.insert(Preferences::GetInt("Fans"));
    }
    // 5 comes from the shared file, 6 from the first player, 7 from the one with the empty id, and
    // 0 from Beth, for whom GetInt finds nothing. Ann is current and isn't listed. A multiset
    // ignores the order but would show a save that is listed twice.
    EXPECT_EQ(fans, (std::multiset{0, 5, 6, 7})) << "beth has none";
    Preferences::DeleteAll();
}

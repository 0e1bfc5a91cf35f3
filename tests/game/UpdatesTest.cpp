// Updates cost players nothing: today's game loads the saves of earlier versions completely, even if its tables lack
// some entries for a day.
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "game/StartedGame.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/CollectionManager.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "support/GameProcess.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <set>

namespace {

/// What the player owns and has done, in pieces that may come in another order. Leaves out times, since loot cases fill
/// up again.
std::multiset<std::string> Belongings(const std::string& data, const std::vector<std::string>& sections)
{
    constexpr size_t items = 0,
                     // The two numbered parts of the section "myPlayerData" that are compared: the player's items and
                     // managers. The others contain times and the number of starts.
        managers = 28;
    const Json values = Json::Parse(Files::Read(data + "/Preferences.json").ValueOr("")).ValueOr({});
    std::multiset<std::string> pieces;
    for (const std::string& section : sections) {
        std::string text = values[section].Text();
        if (section == "myPlayerData") {
            std::vector<std::string> parts = Text::Split(text, "^");
            parts.resize(managers + 1);
            text = parts[items] + ";" + parts[managers];
        }
        for (const char* end : {"~", "{", "}", "\","}) text = Text::Replace(text, end, ";");
        for (const std::string& piece : Text::SplitWithoutEmpty(text, ";")) {
            const bool waits = Text::ToInt64(piece.substr(piece.rfind('|') + 1)).value_or(0) > 1'000'000'000;
            if (!waits) pieces.insert(section + " " + piece);
        }
    }
    return pieces;
}

std::vector<std::string> LostOf(const std::multiset<std::string>& before, const std::multiset<std::string>& after)
{
    std::vector<std::string> missing;
    std::ranges::set_difference(before, after, std::back_inserter(missing));
    return missing;
}

/// For each currency, how much the player has, has had and has spent.
std::vector<int64_t> Money(const std::string& data)
{
    const Json values = Json::Parse(Files::Read(data + "/Preferences.json").ValueOr("")).ValueOr({});
    std::vector<int64_t> amounts;
    for (const std::string& amount : Text::Split(Text::Replace(values["Wallet"].Text(), "\"", ""), "|"))
        amounts.push_back(Text::ToInt64(amount).value_or(-1));
    return amounts;
}

}

TEST_F(GameTest, DISABLED_StartsOnce)
{
    if (!GameProcess::Argument().empty()) Resources::AddRoot(GameProcess::Argument());
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

/// Today's game must load the saves of earlier versions. Each save is named after the version in which it was played.
TEST(Updates, PlayersOfEarlierVersionsKeepAllThatTheyHave)
{
    const std::string folder = "tests/game/saves";
    const std::vector<std::string> saves = Files::List(folder);
    ASSERT_GE(saves.size(), 3u);
    for (const std::string& save : saves) {
        TemporaryFolder data;
        ASSERT_TRUE(Files::Write(data / "Preferences.json", Files::Read(folder + "/" + save).ValueOr("")));
        const std::vector<std::string> sections = {"MyCharacters", "Xp_Level", "myPlayerData"};
        const auto before = Belongings(data.Path(), sections);
        const std::vector<int64_t> money = Money(data.Path());
        for (int start = 0; start < 2; ++start)
            EXPECT_EQ(GameProcess("GameTest.DISABLED_StartsOnce", data.Path()).Wait(), 0) << save;
        EXPECT_THAT(Files::List(data / "damaged"), testing::IsEmpty()) << save;
        EXPECT_THAT(LostOf(before, Belongings(data.Path(), sections)), testing::IsEmpty()) << save;
        const std::vector<int64_t> now = Money(data.Path());
        ASSERT_GE(now.size(), money.size());
        // no less than before; events that have ended since may have paid the player
        for (size_t i = 0; i < money.size(); ++i) EXPECT_GE(now[i], money[i]) << save << ", place " << i;
    }
}

/// An operator's pack of content may have layouts for an earlier version, which lack what today's screens need.
TEST(Updates, ShowTheGamesOwnScreensWhereAPackHasOlderOnes)
{
    const std::string home = "ui/03_UI_Assets/Prefabs/Menu/PanelMenuHome.xml";
    const TemporaryFolder data, pack;
    const std::string layout = Files::Read("content/" + home).ValueOr("");
    ASSERT_TRUE(Text::Contains(layout, "nearestPrize"));
    ASSERT_TRUE(Files::Write(pack / home, Text::Replace(layout, "nearestPrize", "formerPrize")));
    ASSERT_TRUE(Files::Write(pack / "ui/Component/NewsMarker.xml", R"(<picture sprite="Dot" size="10,10"/>)"));
    EXPECT_EQ(GameProcess("GameTest.DISABLED_StartsOnce", data.Path(), pack.Path()).Wait(), 0);
}

namespace {

/// Gives the player everything that today's tables contain.
void GiveEverything()
{
    PlayerData& player = PlayerData::Current();
    while (player.m_XpLevels.GetCurrentXpLevel() < 20)
        player.m_XpLevels.AddXp(static_cast<int>(player.m_XpLevels.GetNextXpLevel()));
    ItemInventory& items = player.m_inventory->m_ItemsInventory;
    for (int category = 0; category < static_cast<int>(eItemCategory::MAX); ++category)
        for (int one = -1; one < 30; ++one)
            for (int two = -1; two < 9; ++two) {
                const ItemId id{static_cast<eItemCategory>(category), one, two};
                if (ItemInventory::IsKnown(id) && items.Count(id) == 0) items.Add(id, 3);
            }
    for (int type = 0; type < 200; ++type)
        if (ItemTables::Current().GetGacha(static_cast<GachaType>(type)))
            items.m_LootCases.AddGacha(static_cast<GachaType>(type), 2);
    for (const auto& [key, owned] : player.m_ownedCharacters)
        owned->m_character->InitCharacterDetailsForMaxRankAndLevel();
    CollectionManager& collections = CollectionManager::Current();
    for (TaskCollection* each : collections.Collections()) each->State = eCollnState::REWARDED;
    for (const auto& triumph : collections.Triumphs) triumph->State = eTriumphState::REWARDED;
    StoryModeManager& stories = StoryModeManager::Current();
    for (int tour = 0; tour < stories.GetExtStoryCount(); ++tour)
        for (SeasonProgressionData& season : stories.GetStoryModeData(tour)->m_seasonProgressionData) {
            season.m_status = eStatus::COMPLETED;
            RewardLedger::Current().MarkAsPaid(season.KeyOfEnd());
        }
    PlayerSaveData::MarkDirty(eSave::ALL);
}

/// Returns the first half of each list.
Json Half(const Json& table)
{
    if (table.IsList()) {
        Json::Items items = table.AllItems();
        items.resize(items.size() / 2);
        return items;
    }
    if (!table.IsObject()) return table;
    Json::Members members = table.AllMembers();
    for (auto& [name, value] : members) value = Half(value);
    return members;
}

}

TEST_F(GameTest, DISABLED_OwnsEverything)
{
    StartGame();
    GiveEverything();
    UiPlayer::RunSeconds(1.0f);
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

/// Returns what a player who owns everything loses if the game starts once with only half of each of these tables.
static std::vector<std::string> TakenByHalf(const std::vector<std::string>& tables, const TemporaryFolder& owner)
{
    const std::vector<std::string> sections = {"MyCharacters",       "Wallet",       "Xp_Level",
                                               "myPlayerData",       "collnSysData", "AchSaveData",
                                               "talentProgressData", "eventQuests",  "progessionData"};
    TemporaryFolder less, data;
    for (const std::string& table : tables)
        EXPECT_TRUE(Files::Write(less / table, Half(*Json::Parse(*Files::Read("content/" + table))).Write()));
    std::filesystem::copy(owner.Path(), data.Path(), std::filesystem::copy_options::recursive);
    const auto before = Belongings(data.Path(), sections);
    EXPECT_GT(before.size(), 500u);
    for (const std::string& content : {less.Path(), std::string()})
        EXPECT_EQ(GameProcess("GameTest.DISABLED_StartsOnce", data.Path(), content).Wait(), 0);
    return LostOf(before, Belongings(data.Path(), sections));
}

/// A server may deliver incomplete tables by mistake. TABLE=TriumphCollection tries only tables with that name in their
/// path, and EACH=1 tries one table after the other.
TEST(Updates, OneStartWithTablesThatKnowLessTakesNothing)
{
    const std::string delivered = "QuovaneGamesData/game_variable_api_files/cdn_files/";
    const char* only = std::getenv("TABLE");
    std::vector<std::string> tables = {"25_Achievements/AchievementConfigData.json"};
    for (const std::string& file : Files::ListDeep("content/" + delivered)) tables.push_back(delivered + file);
    std::erase_if(tables, [&](const std::string& table) {
        return (only && !Text::Contains(table, only)) || !Json::Parse(Files::Read("content/" + table).ValueOr(""));
    });
    ASSERT_FALSE(tables.empty());
    TemporaryFolder owner;
    for (const char* run : {"OwnsEverything", "StartsOnce"})
        ASSERT_EQ(GameProcess(std::string("GameTest.DISABLED_") + run, owner.Path()).Wait(), 0);
    std::vector<std::vector<std::string>> tries;
    if (std::getenv("EACH"))
        for (const std::string& table : tables) tries.push_back({table});
    else
        tries.push_back(tables);
    for (const std::vector<std::string>& halved : tries)
        EXPECT_THAT(TakenByHalf(halved, owner), testing::IsEmpty()) << halved.front();
}

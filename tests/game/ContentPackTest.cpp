// A content pack from the game's servers at the player's next start: the game asks before it loads the pack, and a
// wrestler wears other clothes.
#include "determinism/tables/FightContent.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "services/assetpacks/QVAssetOnDemand.h"
#include "services/platform/Device.h"
#include "services/utilities/ServiceSettings.h"
#include "support/GameProcess.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

using ContentPack = GameTest;

/// A start of the game, in a process of its own. The arguments tell how many days have passed, and whether the player
/// plays or the game ends while it loads.
TEST_F(ContentPack, DISABLED_IsInTheGame)
{
    const std::vector<std::string> how = Text::Split(GameProcess::Argument(), " ");
    DateTime::SetClock([later = std::stoi(how[0]) * 86'400.0, start = std::time(nullptr)] {
        return DateTime::FromUnixSeconds(later + static_cast<double>(start) + Time::UnscaledNow());
    });
    if (how[1] == "plays" || how[1] == "lacks") {
        StartGame();
        EXPECT_EQ(Resources::ReadFile("robe.txt").has_value(), how[1] == "plays");
        return;
    }
    Game::Start();
    Scenes::Load(firstScene);
    UiPlayer::RunFrames(5);
    if (how[1] == "killed") kill(getpid(), SIGKILL);
    Loop::Quit();
}

TEST_F(ContentPack, IsTriedAgainWhereTheGameDidNotEndByItsFault)
{
    TemporaryFolder device;
    const std::string pack = "AssetPacksBackup/" + Device::BuildVersion() + "/Night." + std::string(64, 'a');
    ASSERT_TRUE(Files::Write(device / (pack + "/robe.txt"), "black"));
    for (const char* how : {"0 leaves", "0 leaves", "0 plays", "1 killed", "1 killed", "1 lacks", "2 lacks", "9 plays"})
        EXPECT_EQ(GameProcess("ContentPack.DISABLED_IsInTheGame", device.Path(), how).Wait(),
                  std::string_view(how).ends_with("killed") ? -1 : 0)
            << how;
}

/// A start of the game, in a process of its own, which notes what the player sees of the packs. The argument is the
/// server's address. The game doesn't ask, since the player has agreed to such downloads before.
TEST_F(ContentPack, DISABLED_IsLoaded)
{
    ServiceSettings::backendInstead = GameProcess::Argument();
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Consent::Set(Consent::Answer::No);
    QVAssetOnDemand::SetConsentPopupShownToUser();
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    const std::string robe = Resources::ReadFile("robe.txt").value_or("none"), okay = Texts::Get("k_BUTTON_OK"),
                      limit = std::to_string(PlayerData::Current().m_XpLevels.GetNextXpLevel()),
                      seen = GameProcess::DataFolder() + "/seen", longAgo = "1700000000";
    if (Files::Exists(seen))
        EXPECT_EQ(GameManager::m_instance->m_prevLaunchDate, longAgo)
            << "the game should know when the player was last there";
    EXPECT_TRUE(Files::Write(seen, robe + " " + limit));
    EXPECT_EQ(okay, robe == "none" ? "OK" : robe);
    EXPECT_TRUE(Files::Write(seen + "ByFriends", std::to_string(FightContent::Get().all)));
    PlayerData::Current().m_LaunchDate = longAgo;
    GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
}

class PublishedPacks : public testing::Test
{
protected:
    /// Publishes a pack that contains a robe of this name, and a table in which the player's first level takes `limit`
    /// points.
    void Publish(const std::string& name, int limit)
    {
        const std::string levels = R"({"XpCurveBaseData": [{"m_xpLevel": 1, "m_xpValue": )" + std::to_string(limit);
        ASSERT_TRUE(Files::Write(m_source / "robe.txt", name));
        ASSERT_TRUE(Files::Write(m_source / "animations/robe.txt", name));
        const std::string texts = R"({"texts": {"k_BUTTON_OK": {"English": ")" + name + "\"}}}";
        ASSERT_TRUE(Files::Write(m_source / "texts/Shared.json", texts));
        ASSERT_TRUE(Files::Write(m_source / "02_PlayerData/PlayerXpLevel.json", levels + "}]}"));
        ASSERT_TRUE(Files::Write(m_folder / "packs/none", ""));
        const std::string pack =
            "tar czf " + m_folder / ("packs/" + name + ".tar.gz") + " -C " + m_source.Path() + " .";
        ASSERT_EQ(std::system(pack.c_str()), 0);
        EXPECT_TRUE(m_server.OffersItsPacks());
    }
    void Withdraw(const std::string& name)
    {
        EXPECT_TRUE(Files::Delete(m_folder / ("packs/" + name + ".tar.gz")));
        EXPECT_TRUE(m_server.OffersItsPacks());
    }
    std::string SeenOn(const TemporaryFolder& device) const
    {
        EXPECT_EQ(GameProcess("ContentPack.DISABLED_IsLoaded", device.Path(), m_server.Url("")).Wait(), 0);
        return Files::Read(device / "seen").ValueOr("");
    }

private:
    TemporaryFolder m_folder, m_source;
    BackendServer m_server{{.folder = m_folder.Path()}};
};

/// Two packs contain the same file. A player who got them one after the other, and a new one who got both at once, must
/// see the same version.
TEST_F(PublishedPacks, AreTheSameForEverybodyWhereTwoHaveTheSameFile)
{
    TemporaryFolder old, fresh;
    Publish("Night", 70);
    EXPECT_EQ(SeenOn(old), "Night 70") << "tables, too, though they are read before anybody asks for packs";
    Publish("Christmas", 80);
    EXPECT_EQ(SeenOn(old), "Christmas 80");
    EXPECT_EQ(SeenOn(fresh), "Christmas 80");
    EXPECT_EQ(SeenOn(fresh), "Christmas 80") << "at the next start, too";
    Publish("Night", 90); // publishes the pack again, with changes
    EXPECT_EQ(SeenOn(old), "Night 90");
    EXPECT_EQ(SeenOn(fresh), "Night 90");
    Withdraw("Night");
    EXPECT_EQ(SeenOn(old), "Christmas 80");
    Withdraw("Christmas");
    EXPECT_THAT(SeenOn(old), testing::StartsWith("none")) << "nor any text of it";
}

/// If this device uses other packs than the devices of friends, those must be told. Otherwise, the devices would
/// compute different fights, and use results that were cached for the old clips.
TEST_F(PublishedPacks, AreKnownToFriendsFromTheStartThatLoadsThem)
{
    const TemporaryFolder device;
    const auto seenByFriends = [&] {
        SeenOn(device);
        return Files::Read(device / "seenByFriends").ValueOr("");
    };
    const std::string without = seenByFriends();
    Publish("Night", 70);
    const std::string with = seenByFriends();
    EXPECT_NE(with, without);
    EXPECT_EQ(with, seenByFriends());
}

TEST_F(ContentPack, DressesAWrestlerAnew)
{
    TemporaryFolder folder, source;
    const std::string clothes = "characters/Titan.glb";
    const std::string crimson = Resources::ReadFile("characters/TitanCrimson.glb").value_or("");
    ASSERT_FALSE(crimson.empty());
    ASSERT_NE(Resources::ReadFile(clothes), crimson);
    ASSERT_TRUE(Files::Write(source / clothes, crimson));
    ASSERT_TRUE(Files::Write(folder / "packs/none", ""));
    const std::string pack = "tar czf " + folder / "packs/Crimson.tar.gz" + " -C " + source.Path() + " .";
    ASSERT_EQ(std::system(pack.c_str()), 0);
    BackendServer server({.folder = folder.Path()});
    EXPECT_TRUE(server.OffersItsPacks());
    ServiceSettings::backendInstead = server.Url("");

    ShowAsAsked();
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Consent::Set(Consent::Answer::No);
    Scenes::Load(firstScene);
    const auto question = [] {
        return PopupManager::GetInstance() ? PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()
                                           : Ref<PanelPopupYesNo>();
    };
    for (int i = 0; i < 20'000 && !question(); ++i) {
        UiPlayer::RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(question());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("pack_question");
    question()->OnButton_Right();
    UiPlayer::RunFrames();
    UiPlayer::Picture("pack_progress");
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    EXPECT_EQ(Resources::ReadFile(clothes), crimson);
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("pack_home");
}

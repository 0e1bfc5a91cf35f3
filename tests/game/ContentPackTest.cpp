// A pack from the game's servers, as a player meets it at his next start: he is asked, and a wrestler wears other
// clothes.
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "game/StartedGame.h"
#include "services/assetpacks/QVAssetOnDemand.h"
#include "services/platform/Device.h"
#include "services/utilities/ServiceSettings.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

using ContentPack = GameTest;

/// So many days later, whether he plays or the game ends while it loads.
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

/// The argument is the server. Without a word about it, since he has agreed to such loads before.
TEST_F(ContentPack, DISABLED_IsLoaded)
{
    ServiceSettings::backendInstead = GameProcess::Argument();
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Consent::Set(Consent::Answer::No);
    QVAssetOnDemand::SetConsentPopupShownToUser();
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    EXPECT_TRUE(Files::Write(GameProcess::DataFolder() + "/robe", Resources::ReadFile("robe.txt").value_or("none")));
}

/// Whoever has played for long has got one after the other, and a newcomer all at once.
TEST_F(ContentPack, IsTheSameForEverybodyWhereTwoHaveTheSameFile)
{
    TemporaryFolder folder, source, old, fresh;
    const auto publish = [&](const std::string& name) {
        ASSERT_TRUE(Files::Write(source / "robe.txt", name));
        ASSERT_TRUE(Files::Write(folder / "packs/none", ""));
        const std::string pack = "tar czf " + folder / ("packs/" + name + ".tar.gz") + " -C " + source.Path() + " .";
        ASSERT_EQ(std::system(pack.c_str()), 0);
    };
    BackendServer server({.folder = folder.Path()});
    const auto robeOf = [&](const TemporaryFolder& device) {
        EXPECT_EQ(GameProcess("ContentPack.DISABLED_IsLoaded", device.Path(), server.Url("")).Wait(), 0);
        return Files::Read(device / "robe").ValueOr("");
    };
    publish("Night");
    EXPECT_EQ(robeOf(old), "Night");
    publish("Christmas");
    EXPECT_EQ(robeOf(old), "Christmas");
    EXPECT_EQ(robeOf(fresh), "Christmas");
    EXPECT_EQ(robeOf(fresh), "Christmas") << "at the next start, too";
    publish("Night"); // once more, with changes
    EXPECT_EQ(robeOf(old), "Night");
    EXPECT_EQ(robeOf(fresh), "Night");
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
    ServiceSettings::backendInstead = server.Url("");

    ShowAsAsked();
    TutorialManager::teaches = false;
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
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    EXPECT_EQ(Resources::ReadFile(clothes), crimson);
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("pack_home");
}

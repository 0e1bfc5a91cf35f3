// A pack from the game's servers, as a player meets it at his next start: he is asked, and a wrestler wears other
// clothes.
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/scene/Loop.h"
#include "game/StartedGame.h"
#include "services/platform/Device.h"
#include "services/utilities/ServiceSettings.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

using ContentPack = GameTest;

TEST_F(ContentPack, DISABLED_IsInTheGame)
{
    if (GameProcess::Argument().empty()) {
        StartGame();
        EXPECT_TRUE(Resources::ReadFile("robe.txt"));
    } else { // he leaves while it loads
        Game::Start();
        Scenes::Load(firstScene);
        UiPlayer::RunFrames(5);
        Loop::Quit();
    }
}

TEST_F(ContentPack, IsNotBlamedWhenThePlayerLeavesWhileTheGameLoads)
{
    TemporaryFolder device;
    const std::string pack = "AssetPacksBackup/" + Device::BuildVersion() + "/Night." + std::string(64, 'a');
    ASSERT_TRUE(Files::Write(device / (pack + "/robe.txt"), "black"));
    for (const char* leaves : {"leaves", "leaves", ""})
        EXPECT_EQ(GameProcess("ContentPack.DISABLED_IsInTheGame", device.Path(), leaves).Wait(), 0);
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

// The game's makers may want nobody to fight without a network.
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/ModeProgression.h"
#include "game/RemoteSwitches.h"
#include "game/StartedGame.h"
#include "support/DataFiles.h"
#include "support/servers/StandInServer.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

using OfflineMatch = GameTest;

TEST_F(OfflineMatch, StandsStillUntilTheNetworkIsBack)
{
    StandInServer server;
    server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
    DataFiles files;
    files.Deliver(
        "qv_internet_check_config.json",
        R"({"timeServersList":[")" + server.Url("/date.txt") +
            R"("],"timeoutInMillis":5000,"maxUpdateIntervalInMillis":100,"updateIntervalInMillisIfNotReachable":100})");
    StartGame();
    RemoteSwitches::Get().CheckInternetInGame = true;
    ModeProgression::IsNewcomer = [] { return false; };
    bool hasBegun = false;
    const Connection bell = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    MatchChoice().Begin();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return hasBegun; }, 60.0f));
    EXPECT_FALSE(KRN::isPaused());

    server.On("/date.txt", {.status = 502});
    const auto isTold = [] { return static_cast<bool>(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()); };
    const auto waitFor = [](auto condition) {
        for (int i = 0; i < 20'000 && !condition(); ++i) {
            UiPlayer::RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    };
    EXPECT_TRUE(waitFor(isTold));
    EXPECT_TRUE(KRN::isPaused());
    EXPECT_EQ(UIManager::GetStateGame(), UIManager::GameState::PAUSE);
    server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
    EXPECT_TRUE(waitFor([&] { return !isTold(); }));
    EXPECT_TRUE(KRN::isPaused()) << "he goes on when he likes";
}

// A remote switch can forbid fights without a network.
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

namespace {

class OfflineMatch : public GameTest
{
protected:
    /// Starts a match with one of the remote switches on, and waits for the bell.
    void BeginMatch(bool RemoteSwitches::* check)
    {
        // Comes before the start, so that the game finds a network from its first check on.
        SetNetwork(true);
        // With 100 ms for both intervals, a change of the network shows soon enough for WaitFor.
        m_files.Deliver("qv_internet_check_config.json",
                        R"({"timeServersList":[")" + m_server.Url("/date.txt") +
                            R"("],"timeoutInMillis":5000,"maxUpdateIntervalInMillis":100,)"
                            R"("updateIntervalInMillisIfNotReachable":100})");
        StartGame();
        RemoteSwitches::Get().*check = true;
        ModeProgression::IsNewcomer = [] { return false; };
        bool hasBegun = false;
        // Connected before the match begins, so that the bell can't ring unheard.
        const Connection bell = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
        MatchChoice().Begin();
        ASSERT_TRUE(UiPlayer::RunUntil([&] { return hasBegun; }, 60.0f));
    }
    void SetNetwork(bool isThere)
    {
        // A lost network is an answer with status 502 here; the server itself keeps running.
        if (isThere)
            m_server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
        else
            m_server.On("/date.txt", {.status = 502});
    }
    static bool IsTold() { return static_cast<bool>(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()); }
    template <class Condition> static bool WaitFor(const Condition& condition)
    {
        // Sleeps in real time, because the checks go through a real server. 20,000 rounds of at
        // least 1 ms give the condition 20 seconds or more.
        for (int i = 0; i < 20'000 && !condition(); ++i) {
            UiPlayer::RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asks once more, so that a condition met in the last round still counts.
        return condition();
    }

private:
    StandInServer m_server;
    DataFiles m_files;
};

}

TEST_F(OfflineMatch, StandsStillUntilTheNetworkIsBack)
{
    BeginMatch(&RemoteSwitches::CheckInternetInGame);
    EXPECT_FALSE(KRN::isPaused());
    SetNetwork(false);
    EXPECT_TRUE(WaitFor(IsTold));
    EXPECT_TRUE(KRN::isPaused());
    EXPECT_EQ(UIManager::GetStateGame(), UIManager::GameState::PAUSE);
    UiPlayer::RunSeconds(1.0f);
    const auto notice = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    UiPlayer::Click(*notice, "buttonCenter");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UiPlayer::TextOf(*notice, "labelInfo"), Texts::Get("k_POP_NETWORK_CONNECT")) << "it tries again";
    SetNetwork(true);
    EXPECT_TRUE(WaitFor([] { return !IsTold(); }));
    EXPECT_TRUE(KRN::isPaused()) << "the fight should stay paused until the player wants to go on";
}

TEST_F(OfflineMatch, EndsOnceTheNetworkIsBack)
{
    BeginMatch(&RemoteSwitches::CheckInternetOnFightEnd);
    SetNetwork(false);
    // The game must know of the loss first, or the missing notice below would prove nothing.
    ASSERT_TRUE(WaitFor([] { return !GameManager::IsNetworkConnected(); }));
    EXPECT_FALSE(IsTold()) << "only the end waits";
    // Brings the end of the fight near, where this switch takes effect.
    KRN::SetTimer(0.5f);
    ASSERT_TRUE(WaitFor(IsTold));
    UiPlayer::RunSeconds(20.0f);
    EXPECT_NE(UIManager::GetStateGame(), UIManager::GameState::RESULTS);
    SetNetwork(true);
    EXPECT_TRUE(WaitFor([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }));
    EXPECT_FALSE(IsTold());
}

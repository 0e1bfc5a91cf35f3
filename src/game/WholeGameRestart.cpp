// How the game starts again without leaving the program: during the start, because the connection has returned; later,
// because its tables have changed.
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/OfPlayer.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Texts.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "game/LoadingTimer.h"
#include "game/RemoteSwitches.h"
#include "game/WholeGame.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/GameUpdateConfigData.h"
#include "services/remotedata/QVGameUpdateManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

static Ref<PanelPopupOk> OpenMessage(const char* title, const std::string& text, const char* button,
                                     std::function<void(PanelPopupOk& message)> press)
{
    const auto tell = [press = std::move(press)](const auto&, PopupButtonClick, PopUpBase* popup) {
        if (press) press(static_cast<PanelPopupOk&>(*popup));
    };
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk", {}, tell);
    if (!popup) return popup;
    popup->restrictBackbutton = true;
    popup->PutOverLoading();
    popup->ShowPopup(Texts::Get(title), text, button ? Texts::Get(button) : "", false);
    if (!button) popup->HideButton();
    return popup;
}

/// Called during the start: shows a message while there is no network, and starts again once it has returned.
void WholeGame::WatchConnection()
{
    if (IsNetworkConnected() && m_offlineDialog) {
        m_offlineDialog->ClosePopup(true);
        Restart();
    } else if (!IsNetworkConnected() && !m_offlineDialog) {
        Reports::Record("OnNetworkError");
        m_offlineDialog = OpenMessage("k_POP_NETWORK_HEADER", Texts::Get("k_POP_NETWORK_INACTIVE"), "k_BUTTON_RETRY",
                                      Bind(this, &WholeGame::TryConnection));
    }
}

/// Title and text of the message that says why the save mustn't be written; absent if it may be written.
static std::optional<std::pair<const char*, std::string>> WhyNothingIsWritten()
{
    if (const auto* save = GameManager::Manager<PlayerSaveData>(); save && save->IsOfLaterVersion())
        return std::pair{"k_POP_LATER_HEADER", Texts::Get("k_POP_LATER")};
    if (const std::string file = KeptFiles::Unreadable(); !file.empty())
        return std::pair{"k_POP_UNREADABLE_HEADER", Texts::Format("k_POP_UNREADABLE", file)};
    if (!KeptFiles::Replaced().empty()) return std::pair{"k_POP_REPLACED_HEADER", Texts::Get("k_POP_REPLACED")};
    return std::nullopt;
}

/// If the save mustn't be written, shows a message that says why, after which the player can only close the game.
void WholeGame::ShowSaveIsLocked()
{
    if (m_lastMessage) return;
    const auto reason = WhyNothingIsWritten();
    if (!reason) return;
    StopAllRoutines();
    m_watchesConnection = false;
    m_lastMessage = OpenMessage(reason->first, reason->second, "k_BUTTON_CLOSE", [](auto&) { Loop::Quit(); });
}

/// Waits for ever if the server no longer allows this version.
Routine WholeGame::WaitForUpdate()
{
    if (!QVGameUpdateManager::CheckForGameUpdate().IsVersionChanged) co_return;
    Ref<PanelPopupOk> message;
    co_await Until([&] {
        if (!message)
            message = OpenMessage("k_POP_UPDATE_HEADER", Texts::Get("k_POP_UPDATE"), "k_BUTTON_UPDATE_NOW",
                                  [](auto&) { QVGameUpdateManager::OpenAppStore(); });
        return false;
    });
}

/// Tries to connect again. Called when the player presses the button of the message about the missing connection.
void WholeGame::TryConnection(PanelPopupOk& message)
{
    if (!IsNetworkConnected()) return message.ShowNewAttempt();
    message.ClosePopup(true);
    Restart(); // starts the game again, since the connection has returned
}

void WholeGame::Restart()
{
    if (!IsInitializationComplete()) DestroyGame();
}

/// Starts the game again. If the player hasn't reached the menu, this start doesn't count as a visit, so that rewards
/// for returning players remain available.
void WholeGame::RelaunchGame()
{
    if (m_state == eGameState::INITIALIZATION && IsInitializationComplete()) {
        PlayerData::Current().m_LaunchDate = m_prevLaunchDate;
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
    SaveEverything();
    StartOver();
}

void WholeGame::StartOver(std::function<void()> change)
{
    if (change) m_changeAtEnd = std::move(change);
    if (!IsInitializationComplete()) return DestroyGame();
    Manager<PlayerSaveData>()->Close();
    StopAllRoutines();
    StartRoutine(DelayedRelaunchGame());
}

Routine WholeGame::DelayedRelaunchGame()
{
    constexpr float secondsToRead = 0.8f;
    OpenMessage("k_LOADING", Texts::Get("k_PLEASE_WAIT"), nullptr, {});
    co_await RealSeconds(secondsToRead);
    DestroyGame();
}

/// Destroys this object, and with it everything that the game has made since its last start.
void WholeGame::DestroyGame()
{
    LoadingTimer::Lap();
    StopAllRoutines();
    Manager<PlayerSaveData>()->Close();
    PopupManager::GetInstance()->DeactivatePopup();
    m_state = m_statePrev = eGameState::NULL_;
    LocalMpSessionRuntime::Shutdown(); // tells the other player of a match that this one has left
    DeterminismMode::EndRun("the game begins anew");
    m_watchesConnection = false; // the rest of this frame may still run, and must not start the game a second time
    m_instance = nullptr;
    if (AsyncGameManager* online = AsyncGameManager::GetInstance()) online->Object().Destroy();
    if (QV_AsyncMultiplayer* backend = QV_AsyncMultiplayer::Instance()) backend->Object().Destroy();
    OfferManager::Reset();
    PlayersValues::End(); // the next player may be another person
    if (m_changeAtEnd) m_changeAtEnd();
    UIManager::Reset();
    Object().Destroy();
    Scenes::Load("_Intro");
}

/// Called when the app falls asleep or wakes up. After a long sleep, asks whether the server has newer tables, and if
/// so, starts the game again with them.
void WholeGame::CheckBalancingFileUpdate(bool isPaused)
{
    int minutes = RemoteSwitches::Get().MinutesToBalancingCheck;
    if (m_state != eGameState::MENU || minutes <= 0 || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1))
        return;
    double now = Time::RealSinceStart();
    if (isPaused) {
        m_sleepsSince = now;
        return;
    }
    double slept = now - std::exchange(m_sleepsSince, 0.0);
    Reports::Record("PlayerSummarySnapShot");
    if (slept <= minutes * 60.0) return;
    GameBalancingPlugin::IsAnyRequiredFileChangeOnServer(Bind(this, [this](bool hasChanged) {
        // a fight may have begun while the game waited for the answer
        if (!hasChanged || !MayBeginAnew()) return;
        if (GameVariables::Instance().ShowGameBalancingFilePopup != 1) return RelaunchGame();
        OpenMessage("k_BALANCING_FILE_DOWNLOAD_TITLE", Texts::Get("k_BALANCING_FILE_DOWNLOAD_MSG"), "k_RELOAD_TEXT",
                    Bind(this, [this](PanelPopupOk& message) {
                        message.ClosePopup(true);
                        RelaunchGame();
                    }));
    }));
}

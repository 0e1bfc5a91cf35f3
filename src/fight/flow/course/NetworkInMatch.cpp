// If the game's settings demand it, a match continues and ends only while there is a network. New players don't need
// one, nor do two players whose devices are connected directly.
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

namespace {

constexpr const char* offlineTag = "Offline";

void OnPopupNetworkError(const std::string& tag, PopupButtonClick click, PopUpBase* popup)
{
    if (click != PopupButtonClick::CenterButtonClick || tag != offlineTag) return;
    if (GameManager::IsNetworkConnected()) return popup->ClosePopup(true);
    static_cast<PanelPopupOk&>(*popup).ShowNewAttempt();
}

Ref<PanelPopupOk> ShowOffline()
{
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    if (!popups) return nullptr;
    auto popup = popups->ActivatePopUp<PanelPopupOk>("PanelPopupOk", offlineTag, OnPopupNetworkError);
    if (!popup) return nullptr;
    popup->restrictBackbutton = true;
    popup->ShowPopup(Texts::Get("k_POP_NETWORK_HEADER"), Texts::Get("k_POP_NETWORK_INACTIVE"),
                     Texts::Get("k_BUTTON_RETRY"), false);
    return popup;
}

}

static bool NeedsNoNetwork(const LevelManager& level)
{
    return level.m_isForShow || FightPause::IsShared() || ModeProgression::IsNewcomer();
}

Routine LevelManager::WatchNetwork()
{
    if (!RemoteSwitches::Get().CheckInternetInGame || NeedsNoNetwork(*this)) co_return;
    for (;;) {
        co_await Until([this] { return m_isOver || !GameManager::IsNetworkConnected(); });
        if (m_isOver) co_return;
        PauseInGame();
        co_await AskForNetwork();
        // the match stays paused until the player continues it
        if (networkErrorPopup) networkErrorPopup->ClosePopup(true);
    }
}

Routine LevelManager::WaitForNetwork()
{
    if (!RemoteSwitches::Get().CheckInternetOnFightEnd || NeedsNoNetwork(*this)) co_return;
    AudioManager::Instance().PauseAudio(true);
    co_await AskForNetwork();
    AudioManager::Instance().PauseAudio(false);
}

Routine LevelManager::AskForNetwork()
{
    while (!GameManager::IsNetworkConnected()) {
        if (!networkErrorPopup) networkErrorPopup = ShowOffline();
        co_await NextFrame();
    }
}

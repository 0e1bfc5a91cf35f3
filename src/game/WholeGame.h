// The game's own actions: it starts, logs the player in, reacts to the passing of time, and starts again.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Ref.h"
#include "game/GameManager.h"

class PanelPopupOk;
class PopUpBase;

class WholeGame final : public GameManager
{
public:
    void AttemptChangeState(eGameState state, bool isForced) override;
    void Restart() override;
    void RelaunchGame() override;
    void StartOver(std::function<void()> change = {}) override;
    void SaveGameSettings() override;
    void OnInitializationCompleted(bool isNewProfile) override;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroyed() override;

private:
    // Functions for the start of the game
    void InitBasicManagers();
    Routine MyStart();
    Routine LoadRemoteData();
    Routine LoadTables();
    void Initialize();

    // Functions for the end of the login
    Routine DelayedOnInitializationCompleted(bool isNewProfile);
    void AddFreeInitialCharacterToPlayer();
    void StoreLaunch(bool isNewProfile);
    void ResolveTeamManagerCollectionSetAfterSaveLoad();
    void CheckAndUpdateCurrencySource();
    void ConvertOldGoods();

    // Functions that are called while the game runs
    void SetFrameRate() const;
    void UpdateByClock();
    void RefreshPlayer();
    void WatchSaving();
    void OpenDeepLink();
    void SetPushNotifications() const;
    void SaveEverything();

    // Functions that start the game again: after a long sleep of the app if the balancing data has changed, or when the
    // network returns. `isPaused`: the app goes to sleep; false: it wakes up.
    void CheckBalancingFileUpdate(bool isPaused);
    Routine DelayedRelaunchGame();
    void DestroyGame();
    void WatchConnection();
    Routine WaitForUpdate();
    void ShowSaveIsLocked();
    void TryConnection(PanelPopupOk& message);

    int64_t m_lastRefresh = 0;
    bool m_isSavingRefused = false; // whether the player was told that the game can't be saved
    std::string m_DeepLinkingUrl;   // a link to follow as soon as the menu exists
    double m_sleepsSince = 0.0;     // when the app went to sleep in the menu; 0 if it isn't asleep
    // whether the game watches the network, to start again when it returns; only until the player is known
    bool m_watchesConnection = false;
    Ref<PopUpBase> m_offlineDialog;
    Ref<PopUpBase> m_lastMessage; // a message after which the player can only close the game
    std::function<void()> m_changeAtEnd;
    Connections m_listening;
};

// The player's account at the game's server: the login during the game's start, creating an account, and changing to
// another one. If the game has no server, each device has a profile of its own.
//
// A start goes through these steps: the server's time, the login, the server's copy of the save, the player's items
// there, and then the menu. No step can be skipped: a game that continued without the save would overwrite it with an
// empty one.
#pragma once

#include "backend/QV_Login.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "online/FacebookController.h"
#include "player/save/PlayersHere.h"

#include <functional>
#include <string>
#include <vector>

class PanelPopupOk;

// Manages the player's account. At rest: a phone's own game services with their achievements; a desktop has none.
class AsyncGameManager : public Component
{
public:
    /// Returns the running game's object; null until the game has come to the login.
    static AsyncGameManager* GetInstance() { return _instance.Get(); }

    /// Returns the name that the player has chosen, or a guest's name.
    static std::string GetUserName();
    static bool IsGuest();
    /// Changes the player's name. Returns false if the name isn't allowed. With a server, OnLoginMessage tells if the
    /// name is taken, and OnAsyncUserName when the player has got it.
    static bool UpdateUserName(const std::string& name);
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnAsyncUserName;
    [[clang::no_destroy]] static inline constinit Event<const std::string& /* what went wrong */> OnLoginMessage;

    static inline auto& localUserName = *new std::string; // the player's name on this device, which is part of the save

    /// Returns whether the player can sign in to the social network, and hasn't done so yet.
    static bool CanSignIn();
    /// Signs in to the social network, which finds the player's account, or is linked to the current one.
    void SignIn();
    /// Returns true once for each new account that isn't linked to the social network. Other devices can't find such an
    /// account.
    static bool IsFirstQuestionAboutNewAccount();
    /// Raised if the player's account in the social network is linked to another game account than this device's. The
    /// player must choose one of the two.
    [[clang::no_destroy]] static inline constinit Event<const QV_Login&> OnSyncSocialAccount;
    /// Restarts the game with `account`, or without one if it is empty. The previous player's data is stored on this
    /// device; if the disk refuses that, a message tells so and nothing changes. `returnsAs` is the player's account in
    /// the social network, if the player has found `account` through it; the two are linked from now on. `wasGuest`: the
    /// previous player has only been a guest on this device, which may no longer act for them.
    bool RestartGame(const QV_Login& account, const std::string& returnsAs = {}, bool wasGuest = false);
    /// Signs out of the social network. If somebody else has played on this device before, asks whether they go on: a
    /// friend may have signed in here for an evening.
    void SignOut();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;

private:
    using Text = const std::string&;
    static inline auto& _instance = *new Ref<AsyncGameManager>;
    // preference that is set from the creation of an account on this device until IsFirstQuestionAboutNewAccount is
    // called
    static constexpr const char* newKey = "NewAccount";
    // preference with the title and text of a message about the lost account, until the player has read it
    static constexpr const char* lostKey = "LostAccount";

    // Listens to the server's answers, which continue the game's start.
    void ListenToLogin();
    void OnAsyncSuccess();
    void OnLoginFailure(Text message, const Json& extra, Text userName);
    void FindRenamed(Text accountId, Text formerName, const std::function<void(bool isThere)>& otherwise);
    void RemoveAccountHere(const std::string& title, Text text);
    void OnSavedDataFailure(int code, Text message);
    void LoadInventory();
    void Complete();
    void PlayWithoutAccount();

    // Listens to events of the server about which the player must be told.
    void ListenToServer();
    static void PauseNews();
    static void ResumeNews(bool isBackFromFight);
    static bool CanJoinChatServer();
    static Routine StayInChat();
    static Routine PollInbox();
    void ShowNotice(const char* title, Text text, const char* button, std::function<void()> onPressed);
    void CloseNotice();
    void ShowServerError(Text reason);
    void ShowNoWayToPlay(const char* title, Text text);
    void ShowNoNetwork();
    Routine ShowLostAccount();
    void ShowNewerSaveExists();
    void OnDateTimeMismatched(int64_t secondsAhead);
    void AskWhichSave(const Json& servers);
    Routine OfferLostSave();

    // These functions keep the server's data about the player up to date: the name, the public profile and the money.
    static void OnNameChosen();
    void PublishProfile();
    static void BalanceWallet();

    // The accounts that may belong to the player
    using Profiles = std::vector<QV_Login>;
    void FindProfiles(const QV_AsyncMultiplayer::TextMap& who, const std::function<void(const Profiles&)>& take);
    void CreateAccount(Text userName, QV_Username_Type type);
    void OnAccountCreated(Text userName);
    static Routine OfferRestart();
    void OfferProfile(const QV_Login& profile);
    void AskForNewProfile(const QV_Login& found);
    void OnSignedIn(bool hasWorked);
    void LinkTo(const Profiles& profiles);
    void LinkSignedOutPlayer(Profiles profiles);
    void AskIfLinkedByMistake(const std::vector<PlayersHere::Player>& others);
    void OnUnknownSocialAccount(std::vector<PlayersHere::Player> playersHere, bool isAnother = false);
    void OfferReturn(const char* question, const QV_Login& profile, const std::function<void()>& otherwise);
    Routine GoBackTo(PlayersHere::Player before);
    static void LinkReturnedPlayer();
    void LinkPlayer(bool isAnother);
    void SendToken(const std::function<void()>& then);

    Connections m_listening;
    Ref<FacebookController> m_social;
    std::vector<std::string> m_tried; // names of the player's accounts with which the login was tried already
    Ref<PanelPopupOk> m_notice;       // the open dialog about a problem
    bool m_isAboutNetwork = false;
    double m_awaySince = 0.0; // when the game was last paused, in real seconds since its start
    double m_lastTouch = 0.0; // when the player last used an input device, on the clock of Time::UnscaledNow
};

// The player's account at the game's server: the login while the game starts, a new account when the player wants one,
// and the change to another one. Where the game has no server, each device has a profile of its own.
//
// A start goes: the server's time, the login, the save's copy there, what the player owns there, and then the menu.
// Nothing cuts it short: a game that went on without the save would put an empty one over it.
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

class PopUpBase;

// At rest: a phone's own game services with their achievements; a desktop has none.
class AsyncGameManager : public Component
{
public:
    /// Null while the game hasn't come to the login.
    static AsyncGameManager* GetInstance() { return _instance.Get(); }

    /// The name that the player has chosen, or that of a guest.
    static std::string GetUserName();
    static bool IsGuest();
    /// False, and nothing changes, for a name that isn't allowed. Where there is a server, OnLoginMessage tells that
    /// the name is taken, or OnAsyncUserName that it is the player's.
    static bool UpdateUserName(const std::string& name);
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnAsyncUserName;
    [[clang::no_destroy]] static inline constinit Event<const std::string& /* what went wrong */> OnLoginMessage;

    static inline auto& localUserName = *new std::string; // the save keeps it

    /// Whether the player can sign in, and hasn't yet.
    static bool CanSignIn();
    /// By the social network, which finds the player's account, or leads to this one from now on.
    void SignIn();
    /// True once for each new account that no other device can find yet.
    static bool TakeNewAccount();
    /// The network knows another account than this device: the player chooses one of the two.
    [[clang::no_destroy]] static inline constinit Event<const QV_Login&> OnSyncSocialAccount;
    /// Begins anew as that account, or without one. What this device has of the player before is kept for them: where
    /// the disk refuses it, a message tells so, and nobody changes. `returnsAs` is the network's account by which the
    /// player has come back; it leads to that account from now on.
    bool RestartGame(const QV_Login& account, const std::string& returnsAs = {});

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;

private:
    using Text = const std::string&;
    static inline auto& _instance = *new Ref<AsyncGameManager>;
    static constexpr const char* newKey = "NewAccount";   // it was made here, and nobody has asked TakeNewAccount
    static constexpr const char* lostKey = "LostAccount"; // title and text of what the player has yet to read about it

    // The road through the start.
    void ListenToLogin();
    void OnAsyncSuccess();
    void OnLoginFailure(Text message, const Json& extra, Text userName);
    void FindRenamed(Text accountId, Text formerName, const std::function<void(bool isThere)>& otherwise);
    void LoseAccount(const std::string& title, Text text);
    void OnSavedDataFailure(int code, Text message);
    void LoadInventory();
    void Complete();
    void PlayWithoutAccount();

    // What the player is told of the server.
    void ListenToServer();
    static void LeaveInPeace();
    static void CatchUp(bool isBackFromFight);
    static bool CanJoinChatServer();
    static Routine KeepInChat();
    static Routine KeepInbox();
    void Tell(const char* title, Text text, const char* button, std::function<void()> onPressed);
    void CloseNotice();
    void TellOfError(Text reason);
    void TellOfNoWay(const char* title, Text text);
    void TellOfNoNetwork();
    Routine TellOfLostAccount();
    void TellOfNewerSave();
    void OnDateTimeMismatched(int64_t secondsAhead);
    void AskWhichSave(const Json& servers);
    Routine OfferLostSave();

    // What the server is told of the player.
    static void TellOfName();
    void PublishProfile();
    static void BalanceWallet();

    // Accounts.
    using Profiles = std::vector<QV_Login>;
    void FindProfiles(const QV_AsyncMultiplayer::TextMap& who, const std::function<void(const Profiles&)>& take);
    void CreateAccount(Text userName, QV_Username_Type type);
    void OnAccountCreated(Text userName);
    static Routine OfferRestart();
    void OfferProfile(const QV_Login& profile);
    void AskForNewProfile(const QV_Login& found);
    void OnSignedIn(bool hasWorked);
    void LinkTo(const Profiles& profiles);
    void LinkNobody(std::vector<PlayersHere::Player> playersHere);
    void OfferReturn(const QV_Login& profile, const std::vector<PlayersHere::Player>& others);
    static void LinkWhoReturned();
    void LinkPlayer();
    void SendToken(const std::function<void()>& then);

    Connections m_listening;
    Ref<FacebookController> m_social;
    std::vector<std::string> m_tried; // names of the player's accounts, as the server has them now
    Ref<PopUpBase> m_notice;          // the dialog that tells what is wrong
    bool m_isAboutNetwork = false;
    double m_awaySince = 0.0; // real seconds since the game began
    double m_lastTouch = 0.0; // on the clock of Time::UnscaledNow
};

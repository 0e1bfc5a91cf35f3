// The game's connection to its backend: it keeps the logged-in player, sends requests, and reports all results by the
// events of QV_AsyncEvents. Without a server, the object doesn't exist; the static functions can be called
// nevertheless, and each caller gets an answer.
//
//     m_connections.Add(QV_AsyncMultiplayer::OnLoginSuccessEvent, this, &Greeting::Show);
//     if (auto* backend = QV_AsyncMultiplayer::Instance()) backend->GetProfile("Oak", "friend");
#pragma once

#include "backend/async/ClanDataRequests.h"
#include "backend/async/ClanFeed.h"
#include "backend/async/ClanRequests.h"
#include "backend/async/FriendRequests.h"
#include "backend/async/LeagueRequests.h"
#include "backend/async/QV_AsyncEvents.h"
#include "backend/async/ServerClock.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <map>
#include <optional>

class QV_ChatHandler;
struct QV_GlobalInventory;
class VXUser;
class VXUserInventory;
struct VXAppState;
struct VXHistoryRecord;
struct VXNotificationMessage;

class QV_AsyncMultiplayer : public Component, public QV_AsyncEvents
{
public:
    static QV_AsyncMultiplayer* Instance() { return instance.Get(); }

    // --- Creation, and sending requests

    /// Creates the connection if the game has a server. If the connection exists already, raises the event with the
    /// server's time again.
    static void Init();
    /// Whether a player is logged in and their record is known.
    static bool IsInitialized() { return Instance() && bIsLoggedIn && Instance()->player; }
    /// Whether the player has an account, even if the server can't be reached now.
    static bool HasAccount();
    static bool IsBusy() { return BusyCount::Get() > 0; }
    static bool IsNetworkAvailable();
    /// Checks the network before a request. The returned gate is open if the request may be sent; otherwise,
    /// OnNetworkFailureEvent is raised. With `bIgnoreRequestCount`, IsBusy doesn't count the request.
    static BusyCount::Gate InitialCheck(Tag tag, bool bIgnoreRequestCount = false);
    static void OnSuccess(Tag tag) { OnSuccessEvent(tag); }
    static void OnFaliure(const VXException& exception, Tag tag) { OnFailureEvent(exception, tag); }
    void ListenForFailure(AnswerEvent<const VXException&>& backends, const Failure& event);
    /// Returns a handler that raises `event` for a failed request.
    static std::function<void(const VXException&)> FailureHandler(const Failure& event, Tag tag);
    /// From now on, checks every `seconds` seconds whether there is a network, and raises an event when it is lost or
    /// back.
    void StartAutoNetworkCheck(int seconds);

    // --- The server's time, by which the game decides. It continues between answers

    static bool IsTimerInitialized() { return ServerClock::now > 0.0; }
    static int64_t TimeInSeconds() { return static_cast<int64_t>(ServerClock::now); }
    static DateTime CurrentDateTime() { return DateTime::FromUnixSeconds(ServerClock::now); }
    void GetCurrentTime(Tag tag) { m_clock.RequestTime(tag); }

    // --- The logged-in player. The first three values stay on the device for the next start

    // the player's user name; empty if the player has no account, which is allowed
    static inline auto& userName = *new std::string;
    static inline QV_Login_Type loginType = QV_Login_Type::None;
    static inline auto& name = *new std::string;
    static inline bool bIsLoggedIn = false;
    static inline bool bIsNewUser = false; // true if the account was created since the game's start
    Player player;
    std::shared_ptr<VXUser> currentPlayerUser;
    bool HasPlayer() const { return player && currentPlayerUser; }

    static bool IsLoginCreated() { return !userName.empty() && loginType != QV_Login_Type::None; }
    static std::string DeviceID();
    /// Stores the login for the next start: user name, displayed name and kind of account. `bBypassSoftLoginCheck`: the
    /// player has chosen this account, so that IsSoftLogin stays false.
    static void SaveLogin(Text uName, Text dName, QV_Login_Type lType, bool bBypassSoftLoginCheck);
    /// Deletes the stored login, so that the next start logs in no account.
    static void ResetCache();
    static bool IsMatched(Text uName);
    static bool IsMatched(const VXUser& user);

    /// Logs in with this user name; if it is empty, with the account that was used last.
    void Login(Text uName, QV_Login_Type uLoginType, Tag tag);
    struct NewLogin
    {
        std::string userName;
        QV_Username_Type uType = QV_Username_Type::Custom;
        TextMap attribs; // the player's attributes, by the backend's names for them
        bool skipAutoLogin = false;
    };
    void CreateLogin(const NewLogin& login, Tag tag);
    void GetProfile(Text uName, Tag tag, bool bForced = false);
    /// Sends these attributes of the player to the backend, where the others stay unchanged.
    void UpdateProfile(const TextMap& attribs, Tag tag);
    // At rest: a version of the game that no longer needs some of the profile's attributes.
    void DeleteProfileAttributes(const std::vector<std::string>& names, Tag tag);
    void UpdateUserName(Text uName, QV_Username_Type uType, Tag tag);
    void UpdateDeviceID(Text deviceID, Text uName, Tag tag);
    /// Chooses which of the player's names others see: one of QV_ServerLayer's DisplayName.
    // At rest: a screen on which players choose which of their names others see
    void UpdateDisplayName(Text displayName, Tag tag);
    void SearchProfiles(const TextMap& queries, Tag tag);
    /// Sends the player's gameData.
    void UpdateGameData(Tag tag); // At rest: a mode that stores its data in the player's profile
    void UpdateProfileScores(Text uName, TextMap scores, Text league_id, Tag tag);
    /// Adds a point for the wrestler who has won a fight of a cage tournament; with `shouldSubmitScore` false, only
    /// asks for the wrestler's points. The server adds up the points of all players. If a request is repeated with the
    /// same tag, the server counts it once.
    void UpdateProfileScoresVexhold(Text winnerName, Text score, Text leagueID, bool shouldSubmitScore, Tag tag);
    void GetProfileScores(Text uName, Tag tag); // At rest: a screen with another player's scores
    // At rest: phones, on which the system shows messages while the game is closed.
    void RegisterDeviceToken(Text deviceToken, Tag tag);
    void UnRegisterDeviceToken(Tag tag);

    struct SocialAccount
    {
        std::string id, email, picUrl, firstName, lastName;
    };
    /// Links the player's account to an account at a social network. A guest's user name then becomes that account's
    /// id.
    void LinkAccount(QV_Login_Type type, const SocialAccount& account, Tag tag);
    void DeLinkSocialAccount(QV_Login_Type type, Tag tag);
    /// Tells the servers that the player has only been a guest on this device, which may no longer act for them.
    void LeaveDevice(Tag tag);
    void SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Tag tag);

    // --- The player's stored data

    static inline auto& savedData = *new TextMap; // the player's stored texts, as far as they have been read
    OpenQuestion IsSaveDataBusy;                  // open while the save is being sent
    /// Fetches a user's stored texts: those with the given keys, or all. Without a version, the latest one is fetched.
    void GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys, Text version, Tag tag);
    /// Asks whether another device has written the player's data since this game last read it; OnUserSaveDataModified
    /// answers, unless the question fails.
    void CheckUserSaveDataChanged(Tag tag);
    /// Whether the player uses several devices.
    static bool HasMultipleDevices();
    /// Sends the player's texts with these keys; others stay unchanged at the backend. Returns false if nothing was
    /// sent. With `bForced`, sends them even while earlier texts are still being sent. With `replacesOthers` false, the
    /// request fails if another device has written since this game last looked.
    bool UpdatePlayerSavedData(TextMap data, bool bForced, Tag tag, bool replacesOthers = true);

    // --- The player's items and wallet at the backend

    std::shared_ptr<QV_UserInventory> userInv;
    std::shared_ptr<QV_GlobalInventory> globalInv;
    void LoadGlobalInventory(Tag tag);
    // At rest: items for which the backend keeps attributes.
    void UpdateUserInventoryItem(const QV_Item& item, const std::map<std::string, std::string>& attribs, Tag tag);
    /// Takes an item from the player. With a key in `once`, it is taken only once, however often the request is
    /// repeated; repetitions succeed, too.
    void DebitUserInventory(const QV_Item& item, Tag tag, Text once = {});
    void TransferItemGlobalToUserInventory(const QV_Item& item, Tag tag);
    /// Gives an item to another member of the player's clan. The player's own items stay as they are. With a key in
    /// `once`, the item is given only once, however often the request is repeated.
    void TransferItemGlobalToUserInventory(const QV_Item& item, const QV_User& toUser, Tag tag, Text once = {});
    /// Gives some of the player's own items to another player.
    /// At rest: a screen on which players give each other items.
    void TransferItemFromUserToUserInventory(Text itemName, int64_t qty, Text toUserName, Tag tag);
    /// Fetches the whole inventory. If that is being done already, no second request is sent.
    void LoadUserInventory(Tag tag);
    /// Fetches how much money a user has. OnGetWalletSuccessEvent reports it, also after CreditWallet and DebitWallet.
    void GetWallet(Text uName, Tag tag); // At rest: a screen with a user's balances
    void CreditWallet(const std::map<std::string, float>& currencies, Tag tag);
    void DebitWallet(const std::map<std::string, float>& currencies, Tag tag);

    // --- Opponents, leaderboards, leagues and friends

    std::vector<User> matchMakingUsers; // users whom the last search for opponents has found
    Session currentSession;             // the match against the opponent chosen last
    /// Searches for other players of about the player's level.
    void GetUsers(int limit, const TextMap& customQueries, Tag tag);
    /// Searches for players by displayed name; if nobody is found, by user name, then by first name. With `isUserName`,
    /// searches only by user name. With `isBeginning`, `searched` is only the beginning of the name.
    void SearchUsers(Text searched, bool isUserName, Tag tag, bool isBeginning = false);
    /// Prepares a match against this opponent. It may be a revenge, and it may count for a league.
    void SelectOpponent(const User& opponent, const Session& revenge, const QV_League* league, Tag tag);
    /// Prepares a match against the user with this name.
    void SelectOpponent(Text oppnName, const QV_League* league, Tag tag);
    void TakeRevenge(const Session& revenge, bool bRevengeLooping, Tag tag);
    /// Sends the result of a finished match to the backend, which also tells the opponent. With a key in `once`, the
    /// match counts only once, however often the request is repeated.
    void SendSession(const Session& session, Tag tag, Text once = {});
    /// Fetches the player's matches, and those of others against the player's team.
    void GetSessions(int limit, Tag tag);

    /// Fetches the best `max` entries of a board, with the player's own place and the player's friends.
    void GetGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag);
    void GetGlobalGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag);
    // At rest: a board that shows only the player.
    void GetMyGameScores(Text leaderboardId, const TextMap& extra_params, Tag tag);
    void GetNearByGameScores(Text leaderboardId, int top, int higher, int lower, const TextMap& extra_params, Tag tag);
    /// For developers, if the server allows it: sets all scores of the board to one value, or deletes them.
    /// At rest: a tool for developers.
    void ResetGameScores(Text leaderboardId, std::optional<double> reset_score, const TextMap& extra_params, Tag tag);

    LeagueRequests leagues{*this};
    FriendRequests friends{*this};

    // --- Clans

    /// Returns the player's clan; null if the player is in none.
    static Clan PlayersClan();
    ClanRequests clans{*this};
    ClanDataRequests clanData{*this};
    ClanFeed clanFeed{*this};

    // --- Chat

    std::shared_ptr<QV_ChatHandler> chatHandler; // the connection to the chat; null if the player doesn't chat
    QV_ChatHandler* ConnectedChat() const;       // Returns the chat; null if it isn't connected.
    bool ShouldConnectChatServer() const;
    /// `channels` are joined in addition to the player's and the clan's. Their names may contain "<clan_id>".
    void JoinChatServer(std::vector<std::string> channels, Tag tag);
    /// Joins another channel; OnJoinChatChannelSuccessEvent tells when the player is in it.
    void JoinChatChannel(Text name, Tag tag);
    void DisconnectChatServer();
    void ReconnectChatServer();
    /// Writes a line into a channel of the chat. Returns false if the player isn't connected to the chat now.
    bool SendChatMessage(const QV_ChatChannel& channel, Text message);
    /// Sends a private message to another player.
    bool SendChatMessage(Text uName, Text dName, Text message);
    /// Fetches what was said in the channel before the player joined it. The clan's history is fetched anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// Fetches the player's notifications every `seconds` seconds until StopPollingNotifications is called; 0: as often
    /// as before.
    void StartPollingNotifications(int seconds, Tag tag);
    void PollNotificationsOnce(Tag tag);
    void StopPollingNotifications();
    /// Sends a notification to a user. It waits at the backend until that user plays.
    void PostNotification(Text uName, Text message, const TextMap& custom_data, Tag tag);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    void OnFocus(bool hasFocus) override { OnPause(!hasFocus); }
    void OnQuit() override;
    void OnDestroyed() override;

private:
    static inline auto& instance = *new Ref<QV_AsyncMultiplayer>;

    // Listens to the backend's reports of errors.
    void RegisterErrorHandlers();
    void RegisterLoginHandlers();
    void RegisterProfileHandlers();
    void RegisterInventoryHandlers();
    void RegisterVersusHandlers();
    void RegisterScoreHandlers();
    void RegisterMessageHandlers();
    void RegisterChatHandlers();

    void CheckNetwork();

    std::shared_ptr<VXUser> GetUser(Text uName) const;
    void InitializePlayer(const std::shared_ptr<VXUser>& user);
    void OnProfileCreatedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    void OnLoginSucceededEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    void OnLoginFailedEvent(const VXException& exception, Tag tag);
    void SendChangedAttributes();
    void OnProfileRetrievedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    void OnProfileUpdatedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    ReplyTag TagForRenaming(Text uName, Tag tag);
    void SendName();
    void StoreName();
    using TakeUsers = std::function<void(const std::vector<std::shared_ptr<VXUser>>&)>;
    static void Search(const TextMap& queries, const TakeUsers& take, Failure& failed, Tag tag);
    void OnStateRetrievedEvent(const std::shared_ptr<VXUser>& user, Text version, const VXAppState& state, Tag tag);
    void OnDevicesRetrieved(const VXAppState& state, Tag tag);
    bool ReceiveUserInventory(const std::shared_ptr<VXUserInventory>& inventory);

    void UpdateChat();

    void SearchBy(std::vector<const char*> attributes, Text wanted, Tag tag);
    void OnSessionSent(const Session& session, Tag tag);
    void ReceiveSessions(const std::vector<VXHistoryRecord>& records, Tag tag);
    void OnNotificationMsgsReceived(const std::vector<VXNotificationMessage>& messages, Tag tag);

    /// Attributes that searches ask for, in addition to those that the backend always sends.
    static inline const auto& searchedFields = *new std::vector<std::string>{
        "locked",       "blocked", "device_id",  "qv_device_id", "device", "qv_version",   "qv_game_name", "name",
        "display_name", "country", "first_name", "last_name",    "extras", "clanMiscData", "uType",        "vxid"};

    Connections m_backend;
    ServerClock m_clock{*this};
    int m_networkInterval = 0; // seconds between two checks of the network; 0: it isn't watched
    bool bNetworkStatus = true;
    double m_networkLookedAt = 0.0; // when the network was last checked, in seconds since the start

    // true if the login comes from this device's files, and the player hasn't just chosen the account
    bool IsSoftLogin = false;
    bool bSkipAutoLogin = false;
    std::string KeyDataLastModified; // identifies the version of the player's data at the backend that this game knows
    Session m_revenge;              // the match that the player wants to avenge, while the opponent's record is fetched
    int64_t m_inventoryAskedOn = 0; // when the inventory was requested, in seconds since 1970; 0: no request is open
    std::string m_polledFor;        // user name of the player whose notifications were fetched last

    OpenQuestion m_chatAsked;          // open request for the chat's address
    bool bReconnectChatServer = false; // true if the chat's address must be requested again
};

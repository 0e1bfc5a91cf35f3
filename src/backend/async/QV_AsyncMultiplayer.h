// The one object through which the game reaches its backend: it keeps the player who is logged in, asks, and tells
// everybody what came of it by the events of QV_AsyncEvents. There is none while the game has no server; what is static
// here can be asked all the same, and nobody is left waiting.
//
//     m_connections.Add(QV_AsyncMultiplayer::OnLoginSuccessEvent, this, &Greeting::Show);
//     if (auto* backend = QV_AsyncMultiplayer::Instance()) backend->GetProfile("Oak", "friend");
#pragma once

#include "backend/async/ClanMembership.h"
#include "backend/async/QV_AsyncEvents.h"
#include "backend/async/ServerClock.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <map>
#include <optional>

class QV_ChatHandler;
class QV_ClanRoles;
struct QV_GlobalInventory;
class VXClan;
class VXUser;
class VXUserGroup;
class VXUserInventory;
struct QV_ClanActivityItemRequested;
struct QV_GiftData;
struct VXActivityRecord;
struct VXAppState;
struct VXClanMembershipRequest;
struct VXGiftRequest;
struct VXGroupInvite;
struct VXGroupState;
struct VXHistoryRecord;
struct VXNotificationMessage;

class QV_AsyncMultiplayer : public Component, public QV_AsyncEvents
{
public:
    static QV_AsyncMultiplayer* Instance() { return instance.Get(); }

    // --- Its life, and how requests pass

    /// Makes it, where the game has a server; one that stands already tells the time once more.
    static void Init();
    /// Somebody is logged in, and known.
    static bool IsInitialized() { return Instance() && bIsLoggedIn && Instance()->player; }
    /// The device's player has one, whether or not it can be reached now.
    static bool HasAccount();
    static bool IsBusy() { return BusyCount::Get() > 0; }
    static bool IsNetworkAvailable();
    /// Open where there is a network; else the caller hears of it by OnNetworkFailureEvent.
    static BusyCount::Gate InitialCheck(Tag tag, bool bIgnoreRequestCount = false);
    static void OnSuccess(Tag tag) { OnSuccessEvent(tag); }
    static void OnFaliure(const VXException& exception, Tag tag) { OnFailureEvent(exception, tag); }
    /// Tells from now on when the network goes and comes, looked at once in so many seconds.
    void StartAutoNetworkCheck(int seconds);

    // --- The server's time: what the game decides by. It goes on between the answers

    static bool IsTimerInitialized() { return ServerClock::now > 0.0; }
    static int64_t TimeInSeconds() { return static_cast<int64_t>(ServerClock::now); }
    static DateTime CurrentDateTime() { return DateTime::FromUnixSeconds(ServerClock::now); }
    void GetCurrentTime(Tag tag) { m_clock.Ask(tag); }

    // --- The player who is logged in. The first three stay on the device, for the next start

    // Nobody needs an account to play, and nobody signs in by Google.

    static inline auto& userName = *new std::string;
    static inline QV_Login_Type loginType = QV_Login_Type::None;
    static inline auto& name = *new std::string;
    static inline bool bIsLoggedIn = false;
    static inline bool bIsNewUser = false; // the account was made in this run
    Player player;
    std::shared_ptr<VXUser> currentPlayerUser;
    bool HasPlayer() const { return player && currentPlayerUser; }

    static bool IsLoginCreated() { return !userName.empty() && loginType != QV_Login_Type::None; }
    static std::string DeviceID();
    /// For the next start.
    static void SaveLogin(Text uName, Text dName, QV_Login_Type lType, bool bBypassSoftLoginCheck);
    /// The next start logs nobody in.
    static void ResetCache();
    static bool IsMatched(Text uName);
    static bool IsMatched(const VXUser& user);

    /// Without a name, with whoever was logged in last.
    void Login(Text uName, QV_Login_Type uLoginType, Tag tag);
    struct NewLogin
    {
        std::string userName;
        QV_Username_Type uType = QV_Username_Type::Custom;
        TextMap attribs; // by the backend's names for them
        bool skipAutoLogin = false;
    };
    void CreateLogin(const NewLogin& login, Tag tag);
    void GetProfile(Text uName, Tag tag, bool bForced = false);
    /// Sends attributes of the player, and what the backend doesn't know of this device yet.
    void UpdateProfile(const TextMap& attribs, Tag tag);
    void DeleteProfileAttributes(const std::vector<std::string>& names, Tag tag);
    void UpdateUserName(Text uName, QV_Username_Type uType, Tag tag);
    void UpdateDeviceID(Text deviceID, Text uName, Tag tag);
    /// Which of the player's names others see: one of QV_ServerLayer's DisplayName.
    void UpdateDisplayName(Text displayName, Tag tag);
    void SearchProfiles(const TextMap& queries, Tag tag);
    /// Sends the player's gameData.
    void UpdateGameData(Tag tag);
    void UpdateProfileScores(Text uName, TextMap scores, Text league_id, Tag tag);
    /// One point more for a wrestler of a cage tournament, which all players count together. Once for each tag.
    void UpdateProfileScoresVexhold(Text winnerName, Text score, Text leagueID, bool shouldSubmitScore, Tag tag);
    void GetProfileScores(Text uName, Tag tag);
    // At rest: a phone, whose system brings him messages while the game is closed.
    void RegisterDeviceToken(Text deviceToken, Tag tag);
    void UnRegisterDeviceToken(Tag tag);

    struct SocialAccount
    {
        std::string id, email, picUrl, firstName, lastName;
    };
    /// Facebook, Google or Apple. A guest is called by the account's id from then on.
    void LinkAccount(QV_Login_Type type, const SocialAccount& account, Tag tag);
    void DeLinkSocialAccount(QV_Login_Type type, Tag tag);
    void SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Tag tag);

    // --- What the player has stored

    static inline auto& savedData = *new TextMap; // as far as it is known
    OpenQuestion IsSaveDataBusy;                  // it is on its way
    /// Without keys, all of it; without a version, the latest.
    void GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys, Text version, Tag tag);
    /// Whether another device has written meanwhile; OnUserSaveDataModified answers, unless the question fails.
    void CheckUserSaveDataChanged(Tag tag);
    /// The player uses several.
    static bool HasMultipleDevices();
    /// Only what is given is sent; the backend keeps everything else. False where nothing went out. A save that mustn't
    /// replace another device's fails where one has come since this game looked.
    bool UpdatePlayerSavedData(TextMap data, bool bForced, Tag tag, bool replacesOthers = true);

    // --- What the player owns there

    std::shared_ptr<QV_UserInventory> userInv;
    std::shared_ptr<QV_GlobalInventory> globalInv;
    void LoadGlobalInventory(Tag tag);
    void UpdateUserInventoryItem(const QV_Item& item, const std::map<std::string, std::string>& attribs, Tag tag);
    /// With a key, it happens once, however often it is asked for; also where it has happened already.
    void DebitUserInventory(const QV_Item& item, Tag tag, Text once = {});
    void TransferItemGlobalToUserInventory(const QV_Item& item, Tag tag);
    /// Something new for another member of the player's clan.
    void TransferItemGlobalToUserInventory(const QV_Item& item, const QV_User& toUser, Tag tag, Text once = {});
    /// Some of the player's own.
    void TransferItemFromUserToUserInventory(Text itemName, int64_t qty, Text toUserName, Tag tag);
    /// All of it. Asked again soon, it waits for the answer.
    void LoadUserInventory(Tag tag);
    /// Each of these also tells by OnGetWalletSuccessEvent what is there now.
    void GetWallet(Text uName, Tag tag);
    void CreditWallet(const std::map<std::string, float>& currencies, Tag tag);
    void DebitWallet(const std::map<std::string, float>& currencies, Tag tag);

    // --- Opponents, leaderboards, leagues and friends

    std::vector<User> matchMakingUsers; // found last
    Session currentSession;             // with the opponent chosen last
    /// Others of about the player's level.
    void GetUsers(int limit, const TextMap& customQueries, Tag tag);
    /// By the name that others see, else by user name, else by first name.
    void SearchUsers(Text searched, bool isUserName, Tag tag, bool isBeginning = false);
    /// Begins a match, which may answer an earlier one or count for a league.
    void SelectOpponent(const User& opponent, const Session& revenge, const QV_League* league, Tag tag);
    /// The opponent that was found last, or anybody of that name.
    void SelectOpponent(Text oppnName, const QV_League* league, Tag tag);
    void TakeRevenge(const Session& revenge, bool bRevengeLooping, Tag tag);
    /// Once its result is known; the opponent hears of it.
    void SendSession(const Session& session, Tag tag, Text once = {});
    /// The player's matches, and those of others against the player's team.
    void GetSessions(int limit, Tag tag);

    /// The best so many of a board, with the player's own place and the player's friends.
    void GetGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag);
    void GetGlobalGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag);
    void GetMyGameScores(Text leaderboardId, const TextMap& extra_params, Tag tag);
    void GetNearByGameScores(Text leaderboardId, int top, int higher, int lower, const TextMap& extra_params, Tag tag);
    /// For developers, whose servers allow it: all of its scores become that one, or go.
    void ResetGameScores(Text leaderboardId, std::optional<double> reset_score, const TextMap& extra_params, Tag tag);

    void GetRunningLeagues(Tag tag);
    void GetFutureLeagues(int startIndex, int limit, Tag tag);
    void GetLeagueInfo(Text league_id, Tag tag);
    // The same from the league service, where the game has one. It chooses by how the player plays.
    static bool HasLeagueService();
    void GetRunningLeagues_QV(Tag tag);
    void GetUpcomingLeagues_QV(int count, Tag tag);
    void GetCompletedLeagues_QV(int count, int64_t expired_duration_sec, Tag tag);
    void GetLeagueInfo_QV(Text league_id, Tag tag);
    /// Puts the player or the player's clan into a group of the league, where neither is in one yet. The league then
    /// knows it.
    void GetLeagueGroup(const QV_League& league, Tag tag);

    // At rest: a screen with friends, and one on which players ask each other for something.

    /// A page of those who play already, of those who don't yet, or of all.
    void GetFriendList(QV_Friend_Status status, int startIndex, int limit, Tag tag);
    void SendFriendRequests(const std::vector<User>& users, Tag tag);
    void GetPendingFriendRequests(Tag tag);
    void ReplyFriendRequest(QV_FriendRequest& request, bool accept, Tag tag);
    /// Asks others for something, for so long.
    void SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag);
    void ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Tag tag);
    void GetPendingGiftRequests(int startIndex, int limit, Tag tag);

    // --- The player's clan, and others. What is about the player's own does nothing without one

    static inline bool bActivityPollInProgress = false;
    static inline bool IsActivitiesPolledOnce = false;
    /// Of what is asked about the clan during the login. The player can play without it.
    static constexpr const char* clanTag = "clanMiscData";
    std::vector<Clan> clanList; // listed last
    std::shared_ptr<QV_ClanRoles> clanRoles;

    /// Null while he is in none.
    static Clan PlayersClan();

    /// What the backend has no field for becomes one of its attributes. With a key, it happens once, as with all below
    /// that take one.
    void CreateClan(Json attribs, Tag tag, Text once = {});
    /// The player is in it at once, or once somebody has agreed: OnPlayerJoinedClanEvent tells.
    void SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Tag tag);
    /// Somebody has let the player in: the profile names the clan, then its members come. OnClanAutoJoinedSuccessEvent.
    void FollowIntoClan(Tag tag) { LookAtProfile({.hasJustJoined = true}, m_joining.Begin(tag)); }
    void LeaveClan(Tag tag);
    /// Where the backend's record of the membership is wrong.
    void ForceResetClanMembership(Tag tag);
    void ForceResetClanRolesCounts(const Clan& clan, Tag tag);
    void DeleteClan(bool bForced, Tag tag);
    void UpdateClan(const Json& attribs, Tag tag);
    void UpdateClanExistingEventsData(Tag tag);
    void DeleteClanAttributes(const std::vector<std::string>& names, Tag tag);
    void GetClanInfo(Text clan_id, bool bWithMembers, Tag tag);
    void ListClans(Tag tag);
    void SearchClans(TextMap queries, std::optional<int> limit, int startIndex, Tag tag);

    /// Of the player's clan: not twice within a few seconds, unless it is forced.
    void GetClanMembers(bool bForced, Tag tag);
    void GetClanMembers(const Clan& clan, Tag tag);
    void RemoveClanMember(Text uName, Tag tag);
    void GetClanJoinRequests(Tag tag);
    void RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                 std::vector<QV_ClanJoinRequest> rejected, Tag tag);
    void SendClanInvites(const std::vector<User>& users, Tag tag);
    void GetPendingClanInvites(Tag tag);
    void TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Tag tag);
    void PromoteClanMember(Text uName, ClanRole role, Tag tag);
    void DemoteClanMember(Text uName, ClanRole role, Tag tag);
    void FetchClanRoles(Tag tag);
    void PostClanMessage(const Json& message, Tag tag);

    /// What its members share. Without keys, all of it.
    void GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Tag tag);
    /// Empty values delete their keys; what isn't named stays.
    void UpdateClanSavedData(const TextMap& dataToUpdate, Tag tag);
    void UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Tag tag);
    /// The lock of one thing that the clan shares, for so long.
    void AcquireLock(Text key, int64_t seconds, Tag tag);
    void AcquireLock(const Clan& clan, Text key, int64_t seconds, Tag tag);
    void ReleaseLock(Text key, bool bForced, Tag tag);
    /// The lock of the whole clan.
    void AcquireLock(int64_t seconds, Tag tag);
    void ReleaseLock(Tag tag);

    void UpdateClanProfileScores(const TextMap& scores, Text league_id, Tag tag);
    void UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Tag tag);
    void GetClanProfileScores(Text clan_id, Tag tag);
    void CreditClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag);
    /// For a clan that the player may have left meanwhile.
    void CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Tag tag, Text once);
    /// The members' shared data may change with it, for what is paid: both, or neither.
    void DebitClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag, Text once = {},
                         const TextMap& dataToUpdate = {});
    void FetchClanWallet(const Clan& clan, Tag tag);

    /// Its activities are asked for again and again.
    void StartClanActivityPolling(Tag tag);
    void ResumeClanActivityPolling(Tag tag);
    void PauseClanActivityPolling();
    void StopClanActivityPolling();
    void FetchNextClanActivities(Tag tag);
    void PostClanActivity(ActivityType activityType, Json extraData, Tag tag);
    void PostClanActivity(ActivityType activityType, Text customData, Tag tag);
    /// Tells the members that one of them got what was asked for.
    void PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item, Text customData,
                                          Tag tag);
    void SendItemRequests(const QV_Item& item, ItemRequestFrom requestFrom, int64_t requestExpirySec, Tag tag);
    void ReplyItemRequest(const QV_Item& item, const QV_ClanActivityItemRequested& request, Tag tag);

    // --- The way into the chat

    std::shared_ptr<QV_ChatHandler> chatHandler; // null: the player doesn't chat
    bool ShouldConnectChatServer() const;
    /// Channels beside the player's own and the clan's, whose id may stand in their names as "<clan_id>".
    void JoinChatServer(std::vector<std::string> channels, Tag tag);
    /// Joins one more channel, by its name: OnJoinChatChannelSuccessEvent tells once the player is in it.
    void JoinChatChannel(Text name, Tag tag);
    void DisconnectChatServer();
    void ReconnectChatServer();
    /// False where it can't go out now.
    bool SendChatMessage(const QV_ChatChannel& channel, Text message);
    /// To one other player.
    bool SendChatMessage(Text uName, Text dName, Text message);
    /// What was said there before the player came. The clan's is asked for anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// What waits for the player is asked for until that is stopped; 0 seconds: as often as before.
    void StartPollingNotifications(int seconds, Tag tag);
    void PollNotificationsOnce(Tag tag);
    void StopPollingNotifications();
    /// Waits at the backend until that user plays.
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

    // Each listens to its part of the backend's answers.
    void RegisterErrorHandlers();
    void RegisterLoginHandlers();
    void RegisterProfileHandlers();
    void RegisterInventoryHandlers();
    void RegisterVersusHandlers();
    void RegisterScoreHandlers();
    void RegisterLeagueHandlers();
    void RegisterFriendHandlers();
    void RegisterGiftHandlers();
    void TellClanOfGift();
    void AskForGift(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag);
    QV_Item ItemOf(const VXGiftRequest& request) const;
    void RegisterMessageHandlers();
    void RegisterClanHandlers();
    void RegisterClanMemberHandlers();
    void RegisterClanDataHandlers();
    void RegisterClanFeedHandlers();
    void RegisterChatHandlers();
    void ListenForFailure(AnswerEvent<const VXException&>& backends, const Failure& event);
    /// The same for one question.
    static std::function<void(const VXException&)> Failing(const Failure& event, Tag tag);

    void WatchNetwork();

    std::shared_ptr<VXUser> GetUser(Text uName) const;
    void InitializePlayer(const std::shared_ptr<VXUser>& user);
    void OnProfileCreatedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    void OnLoginSucceededEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    void OnLoginFailedEvent(const VXException& exception, Tag tag);
    void TellWhatChanged();
    void OnProfileRetrievedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    /// Callers may double the sign of a change.
    static TextMap PlainChanges(TextMap scores);
    /// Empty for one that is kept elsewhere.
    static std::string LeagueOfBackend(Text league_id);
    void OnProfileUpdatedEvent(const std::shared_ptr<VXUser>& user, Tag tag);
    ReplyTag Renaming(Text uName, Tag tag);
    void TellName();
    void KeepName();
    using TakeUsers = std::function<void(const std::vector<std::shared_ptr<VXUser>>&)>;
    static void Search(const TextMap& queries, const TakeUsers& take, Failure& failed, Tag tag);
    void OnStateRetrievedEvent(const std::shared_ptr<VXUser>& user, Text version, const VXAppState& state, Tag tag);
    void OnDevicesRetrieved(const VXAppState& state, Tag tag);
    bool TakeUserInventory(const std::shared_ptr<VXUserInventory>& inventory);

    using UserRef = const std::shared_ptr<VXUser>&;
    using ClanRef = const std::shared_ptr<VXClan>&;
    using GroupRef = const std::shared_ptr<VXUserGroup>&;
    bool CanAskClans() const;
    bool IsInClan() const;
    /// The record of the player's own clan where the group is that, otherwise a new one. Never null.
    Clan RecordOf(const VXUserGroup& group) const;
    void OnClanCreatedSuccessEvent(UserRef user, ClanRef clan, Tag tag);
    void OnClanDetailsSuccessEvent(ClanRef clan, bool isWithMembers, Tag tag);
    void OnJoinClanRequestSuccessEvent(UserRef user, ClanRef clan, Text request_id, bool wasMember, Tag tag);
    void BeginInClan(Tag tag);
    void RecountRoles(const VXException& exception, Tag tag);

    using ClanMembers = std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>; // with their roles
    void LookAtClanAnew(bool isOfMembers);
    void OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Tag tag);
    struct Look // at whether he is among them
    {
        bool isSecond = false, hasJustJoined = false;
    };
    void LookAtMembers(Look look, Tag tag);
    void FindHim(Look look, Tag tag);
    void LookAtProfile(Look look, Tag tag);
    void OnAutoJoined(Tag tag);
    User GiveRole(const VXClan& clan, const VXUser& user, std::optional<ClanRole> role);
    void ChangeRole(Text uName, ClanRole role, bool isPromotion, Tag tag);
    void OnOwnershipTransferred(ClanRef clan, UserRef before, ClanRole beforesRole, UserRef now, Tag tag);
    void OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told, Tag tag);
    void OnJoinRequestsAnswered(UserRef user, ClanRef clan, const std::vector<VXClanMembershipRequest>& failed,
                                Tag tag);
    void TakeInvites(const std::vector<VXGroupInvite>& invites, Tag tag);

    bool IsAboutHis(const VXException& exception) const;
    void WriteSavedData(const Clan& clan, const TextMap& states, Tag tag);
    ReplyTag Locking(const AnswerEvent<const VXException&>& failed, Text key, Tag tag);
    void OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Tag tag);
    void OnLockFailed(const VXException& exception, Text key, Tag tag);
    Clan TakeScores(GroupRef group, Tag tag);
    QV_ChatHandler* ConnectedChat() const;
    void UpdateChat();

    bool CanPollClan() const;
    void PollClan(std::optional<int64_t> since, Tag tag);
    void RefreshAfter(const QV_Clan& clan);
    void OnClanActivityFeedRetrieved(const std::shared_ptr<VXClan>& clan, const std::vector<VXActivityRecord>& records,
                                     Tag tag);

    void SearchBy(std::vector<const char*> attributes, Text wanted, Tag tag);
    void OnSessionSent(const Session& session, Tag tag);
    void TakeSessions(const std::vector<VXHistoryRecord>& records, Tag tag);
    void TakeLeagues(const std::vector<VXNotificationMessage>& messages, Tag tag);
    void TakeRequests(const std::vector<VXNotificationMessage>& messages, Tag tag);
    void OnNotificationMsgsReceived(const std::vector<VXNotificationMessage>& messages, Tag tag);

    /// Asked for of whoever is found, beside what the backend tells anyway.
    static inline const auto& searchedFields = *new std::vector<std::string>{
        "locked",       "blocked", "device_id",  "qv_device_id", "device", "qv_version",   "qv_game_name", "name",
        "display_name", "country", "first_name", "last_name",    "extras", "clanMiscData", "uType",        "vxid"};

    Connections m_backend;
    ServerClock m_clock{*this};
    int m_networkInterval = 0; // seconds; 0: nobody wants to hear of it
    bool bNetworkStatus = true;
    double m_networkLookedAt = 0.0; // in seconds since the start

    bool IsSoftLogin = false; // by what the device has kept, without proof
    bool bSkipAutoLogin = false;
    std::string KeyDataLastModified; // when another device was last seen at the save
    Session m_revenge;               // while its opponent is asked for
    int64_t m_inventoryAskedOn = 0;  // in seconds since 1970; 0: it has come
    std::string m_polledFor;         // whose messages have come

    ClanMembership m_membership{*this};
    OpenQuestion m_newsAsked, m_requestsAsked, m_resetAsked; // of its activities, who asks to join, his membership
    OpenQuestion m_joining;                                  // he is about to take part in it
    std::vector<QV_ClanJoinRequest> tempAcceptedRequests, tempRejectedRequests; // answered last
    std::vector<User> tempInviteUsers;                                          // while they are invited
    OpenQuestion m_chatAsked;                                                   // where it is
    bool bReconnectChatServer = false; // it must be asked anew where the chat is
};

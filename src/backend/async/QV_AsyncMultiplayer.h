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
    static BusyCount::Gate InitialCheck(Text tag, bool bIgnoreRequestCount = false);
    static void OnSuccess(Text tag) { OnSuccessEvent(tag); }
    static void OnFaliure(const VXException& exception, Text tag) { OnFailureEvent(exception, tag); }
    /// Tells from now on when the network goes and comes, looked at once in so many seconds.
    void StartAutoNetworkCheck(int seconds);

    // --- The server's time: what the game decides by. It goes on between the answers

    static bool IsTimerInitialized() { return ServerClock::now > 0.0; }
    static int64_t TimeInSeconds() { return static_cast<int64_t>(ServerClock::now); }
    static DateTime CurrentDateTime() { return DateTime::FromUnixSeconds(ServerClock::now); }
    void GetCurrentTime(Text tag) { m_clock.Ask(tag); }

    // --- The player who is logged in. The first three stay on the device, for the next start

    // Whoever has no account plays without one, and nobody signs in by Google.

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
    void Login(Text uName, QV_Login_Type uLoginType, Text tag);
    struct NewLogin
    {
        std::string userName;
        QV_Username_Type uType = QV_Username_Type::Custom;
        TextMap attribs; // by the backend's names for them
        bool skipAutoLogin = false;
    };
    void CreateLogin(const NewLogin& login, Text tag);
    void GetProfile(Text uName, Text tag, bool bForced = false);
    /// Sends attributes of the player, and what the backend doesn't know of this device yet.
    void UpdateProfile(const TextMap& attribs, Text tag);
    void DeleteProfileAttributes(const std::vector<std::string>& names, Text tag);
    void UpdateUserName(Text uName, QV_Username_Type uType, Text tag);
    void UpdateDeviceID(Text deviceID, Text uName, Text tag);
    /// Which of the player's names others see: one of QV_ServerLayer's DisplayName.
    void UpdateDisplayName(Text displayName, Text tag);
    void SearchProfiles(const TextMap& queries, Text tag);
    /// Sends the player's gameData.
    void UpdateGameData(Text tag);
    void UpdateProfileScores(Text uName, TextMap scores, Text league_id, Text tag);
    /// One more for a wrestler of a cage tournament, which all players count together. Once for each tag.
    void UpdateProfileScoresVexhold(Text winnerName, Text score, Text leagueID, bool shouldSubmitScore, Text tag);
    void GetProfileScores(Text uName, Text tag);
    void RegisterDeviceToken(Text deviceToken, Text tag);
    void UnRegisterDeviceToken(Text tag);

    struct SocialAccount
    {
        std::string id, email, picUrl, firstName, lastName;
    };
    /// Facebook, Google or Apple. A guest is called by the account's id from then on.
    void LinkAccount(QV_Login_Type type, const SocialAccount& account, Text tag);
    void DeLinkSocialAccount(QV_Login_Type type, Text tag);
    void SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Text tag);

    // --- What the player has stored

    static inline auto& savedData = *new TextMap; // as far as it is known
    bool IsSaveDataBusy = false;                  // it is on its way
    /// Without keys, all of it; without a version, the latest.
    void GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys, Text version, Text tag);
    /// Whether another device has written meanwhile; OnUserSaveDataModified answers, unless the question fails.
    void CheckUserSaveDataChanged(Text tag);
    /// The player uses several.
    static bool HasMultipleDevices();
    /// Only what is given is sent; the backend keeps everything else. False where nothing went out.
    bool UpdatePlayerSavedData(TextMap data, bool bForced, Text tag);

    // --- What the player owns there

    std::shared_ptr<QV_UserInventory> userInv;
    std::shared_ptr<QV_GlobalInventory> globalInv;
    void LoadGlobalInventory(Text tag);
    void UpdateUserInventoryItem(const QV_Item& item, const std::map<std::string, std::string>& attribs, Text tag);
    /// With a key, it happens once, however often it is asked for; also where it has happened already.
    void DebitUserInventory(const QV_Item& item, Text tag, Text once = {});
    void TransferItemGlobalToUserInventory(const QV_Item& item, Text tag);
    /// Something new for another member of the player's clan.
    void TransferItemGlobalToUserInventory(const QV_Item& item, const QV_User& toUser, Text tag, Text once = {});
    /// Some of the player's own.
    void TransferItemFromUserToUserInventory(Text itemName, int64_t qty, Text toUserName, Text tag);
    /// All of it. Asked again soon, it waits for the answer.
    void LoadUserInventory(Text tag);
    /// Each of these also tells by OnGetWalletSuccessEvent what is there now.
    void GetWallet(Text uName, Text tag);
    void CreditWallet(const std::map<std::string, float>& currencies, Text tag);
    void DebitWallet(const std::map<std::string, float>& currencies, Text tag);

    // --- Opponents, leaderboards, leagues and friends

    std::vector<User> matchMakingUsers; // found last
    Session currentSession;             // with the opponent chosen last
    /// Others of about the player's level.
    void GetUsers(int limit, const TextMap& customQueries, Text tag);
    /// By the name that others see, else by user name, else by first name.
    void SearchUsers(Text searched, bool isUserName, Text tag, bool isBeginning = false);
    /// Begins a match, which may answer an earlier one or count for a league.
    void SelectOpponent(const User& opponent, const Session& revenge, const QV_League* league, Text tag);
    /// Whoever was found last, or anybody of that name.
    void SelectOpponent(Text oppnName, const QV_League* league, Text tag);
    void TakeRevenge(const Session& revenge, bool bRevengeLooping, Text tag);
    /// Once its result is known; the opponent hears of it.
    void SendSession(const Session& session, Text tag);
    /// The player's matches, and those of others against the player's team.
    void GetSessions(int limit, Text tag);

    /// The best so many of a board, with the player's own place and the player's friends.
    void GetGameScores(Text leaderboardId, int max, const TextMap& extra_params, Text tag);
    void GetGlobalGameScores(Text leaderboardId, int max, const TextMap& extra_params, Text tag);
    void GetMyGameScores(Text leaderboardId, const TextMap& extra_params, Text tag);
    void GetNearByGameScores(Text leaderboardId, int top, int higher, int lower, const TextMap& extra_params, Text tag);
    /// For developers, whose servers allow it: all of its scores become that one, or go.
    void ResetGameScores(Text leaderboardId, std::optional<double> reset_score, const TextMap& extra_params, Text tag);

    void GetRunningLeagues(Text tag);
    void GetFutureLeagues(int startIndex, int limit, Text tag);
    void GetLeagueInfo(Text league_id, Text tag);
    // The same from the league service, where the game has one. It chooses by how the player plays.
    static bool HasLeagueService();
    void GetRunningLeagues_QV(Text tag);
    void GetUpcomingLeagues_QV(int count, Text tag);
    void GetCompletedLeagues_QV(int count, int64_t expired_duration_sec, Text tag);
    void GetLeagueInfo_QV(Text league_id, Text tag);
    /// Puts the player or the player's clan into a group of the league, where neither is in one yet. The league then
    /// knows it.
    void GetLeagueGroup(const QV_League& league, Text tag);

    /// A page of those who play already, of those who don't yet, or of all.
    void GetFriendList(QV_Friend_Status status, int startIndex, int limit, Text tag);
    void SendFriendRequests(const std::vector<User>& users, Text tag);
    void GetPendingFriendRequests(Text tag);
    void ReplyFriendRequest(QV_FriendRequest& request, bool accept, Text tag);
    /// Asks others for something, for so long.
    void SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Text tag);
    void ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Text tag);
    void GetPendingGiftRequests(int startIndex, int limit, Text tag);

    // --- The player's clan, and others. What is about the player's own does nothing without one

    static inline bool bActivityPollInProgress = false;
    static inline bool IsActivitiesPolledOnce = false;
    /// Of what is asked about the clan during the login. The player can play without it.
    static constexpr const char* clanTag = "clanMiscData";
    std::vector<Clan> clanList; // listed last
    std::shared_ptr<QV_ClanRoles> clanRoles;

    /// Null without one.
    Clan PlayersClan() const;

    /// What the backend has no field for becomes one of its attributes. With a key, it happens once, as with all below
    /// that take one.
    void CreateClan(Json attribs, Text tag, Text once = {});
    /// The player is in it at once, or once somebody has agreed: OnPlayerJoinedClanEvent tells.
    void SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Text tag);
    void LeaveClan(Text tag);
    /// Where the backend's record of the membership is wrong.
    void ForceResetClanMembership(Text tag);
    void ForceResetClanRolesCounts(const Clan& clan, Text tag);
    void DeleteClan(bool bForced, Text tag);
    void UpdateClan(const Json& attribs, Text tag);
    void UpdateClanExistingEventsData(Text tag);
    void DeleteClanAttributes(const std::vector<std::string>& names, Text tag);
    void GetClanInfo(Text clan_id, bool bWithMembers, Text tag);
    void ListClans(Text tag);
    void SearchClans(TextMap queries, std::optional<int> limit, int startIndex, Text tag);

    /// Of the player's clan: not twice within a few seconds, unless it is forced.
    void GetClanMembers(bool bForced, Text tag);
    void GetClanMembers(const Clan& clan, Text tag);
    void RemoveClanMember(Text uName, Text tag);
    void GetClanJoinRequests(Text tag);
    void RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                 std::vector<QV_ClanJoinRequest> rejected, Text tag);
    void SendClanInvites(const std::vector<User>& users, Text tag);
    void GetPendingClanInvites(Text tag);
    void TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Text tag);
    void PromoteClanMember(Text uName, ClanRole role, Text tag);
    void DemoteClanMember(Text uName, ClanRole role, Text tag);
    void FetchClanRoles(Text tag);
    void PostClanMessage(const Json& message, Text tag);

    /// What its members share. Without keys, all of it.
    void GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Text tag);
    /// Empty values delete their keys; what isn't named stays.
    void UpdateClanSavedData(const TextMap& dataToUpdate, Text tag);
    void UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Text tag);
    /// Of one key of it, for so long.
    void AcquireLock(Text key, int64_t seconds, Text tag);
    void AcquireLock(const Clan& clan, Text key, int64_t seconds, Text tag);
    void ReleaseLock(Text key, bool bForced, Text tag);
    /// Of the whole clan.
    void AcquireLock(int64_t seconds, Text tag);
    void ReleaseLock(Text tag);

    void UpdateClanProfileScores(const TextMap& scores, Text league_id, Text tag);
    void UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Text tag);
    void GetClanProfileScores(Text clan_id, Text tag);
    void CreditClanWallet(const OrderedMap<std::string, double>& currencies, Text tag);
    /// Of a clan that the player may have left meanwhile.
    void CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Text tag, Text once);
    void DebitClanWallet(const OrderedMap<std::string, double>& currencies, Text tag, Text once = {});
    void FetchClanWallet(const Clan& clan, Text tag);

    /// Its activities are asked for again and again.
    void StartClanActivityPolling(Text tag);
    void ResumeClanActivityPolling(Text tag);
    void PauseClanActivityPolling();
    void StopClanActivityPolling();
    void FetchNextClanActivities(Text tag);
    void PostClanActivity(ActivityType activityType, Json extraData, Text tag);
    void PostClanActivity(ActivityType activityType, Text customData, Text tag);
    /// Tells the members that one of them got what was asked for.
    void PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item, Text customData,
                                          Text tag);
    void SendItemRequests(const QV_Item& item, ItemRequestFrom requestFrom, int64_t requestExpirySec, Text tag);
    void ReplyItemRequest(const QV_Item& item, const QV_ClanActivityItemRequested& request, Text tag);

    // --- The way into the chat

    std::shared_ptr<QV_ChatHandler> chatHandler; // null: the player doesn't chat
    bool ShouldConnectChatServer() const;
    /// Channels beside the player's own and the clan's, whose id may stand in their names as "<clan_id>".
    void JoinChatServer(std::vector<std::string> channels, Text tag);
    /// One more, by its name: OnJoinChatChannelSuccessEvent tells once the player is in it.
    void JoinChatChannel(Text name, Text tag);
    void DisconnectChatServer();
    void ReconnectChatServer();
    /// False where it can't go out now.
    bool SendChatMessage(const QV_ChatChannel& channel, Text message);
    /// To one other player.
    bool SendChatMessage(Text uName, Text dName, Text message);
    /// What was said there before the player came. The clan's is asked for anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// What waits for the player is asked for until that is stopped; 0 seconds: as often as before.
    void StartPollingNotifications(int seconds, Text tag);
    void PollNotificationsOnce(Text tag);
    void StopPollingNotifications();
    /// Waits at the backend until that user plays.
    void PostNotification(Text uName, Text message, const TextMap& custom_data, Text tag);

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
    void RegisterSaveHandlers();
    void RegisterInventoryHandlers();
    void RegisterVersusHandlers();
    void RegisterScoreHandlers();
    void RegisterLeagueHandlers();
    void RegisterFriendHandlers();
    void RegisterGiftHandlers();
    void TellClanOfGift();
    void RegisterMessageHandlers();
    void RegisterClanHandlers();
    void RegisterClanMemberHandlers();
    void RegisterClanDataHandlers();
    void RegisterClanFeedHandlers();
    void RegisterChatHandlers();
    /// The event gets the caller's own tag.
    void ListenForFailure(Event<const VXException&, Text>& backends, Failure& event);

    void WatchNetwork();
    std::string ResetOnError(std::string tag);

    std::shared_ptr<VXUser> GetUser(Text uName) const;
    void InitializePlayer(const std::shared_ptr<VXUser>& user);
    void OnProfileCreatedEvent(const std::shared_ptr<VXUser>& user, Text tag);
    void OnLoginSucceededEvent(const std::shared_ptr<VXUser>& user, Text tag);
    void OnLoginFailedEvent(const VXException& exception, Text tag);
    void TellWhatChanged();
    void OnProfileRetrievedEvent(const std::shared_ptr<VXUser>& user, std::string tag);
    /// Callers may double the sign of a change.
    static TextMap PlainChanges(TextMap scores);
    /// Empty for one that is kept elsewhere.
    static std::string LeagueOfBackend(Text league_id);
    void OnProfileUpdatedEvent(const std::shared_ptr<VXUser>& user, Text tag);
    void OnProfileUpdateFailedEvent(const VXException& exception, Text tag);
    void OnStateRetrievedEvent(const std::shared_ptr<VXUser>& user, Text version, const VXAppState& state, Text tag);
    void OnDevicesRetrieved(const VXAppState& state, Text tag);
    bool TakeUserInventory(const std::shared_ptr<VXUserInventory>& inventory);

    using UserRef = const std::shared_ptr<VXUser>&;
    using ClanRef = const std::shared_ptr<VXClan>&;
    using GroupRef = const std::shared_ptr<VXUserGroup>&;
    bool CanAskClans() const;
    bool IsInClan() const;
    /// The record of the player's own clan where the group is that, otherwise a new one. Never null.
    Clan RecordOf(const VXUserGroup& group) const;
    void OnClanCreatedSuccessEvent(UserRef user, ClanRef clan, Text tag);
    void OnClanDetailsSuccessEvent(ClanRef clan, Text sent);
    void OnJoinClanRequestSuccessEvent(UserRef user, ClanRef clan, Text request_id, bool wasMember, Text tag);
    void BeginInClan(Text tag);
    void RecountRoles(const VXException& exception, Text tag);

    using ClanMembers = std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>; // with their roles
    void LookAtClanAnew(bool isOfMembers);
    void OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Text sent);
    void OnClanMembersListFailedEvent(const VXException& exception, Text sent);
    void OnMissing(bool isSecondLook, bool hasJustJoined, Text tag);
    void LookAtMembers(bool isSecondLook, bool hasJustJoined, Text tag);
    void OnAutoJoined(Text tag);
    User GiveRole(const VXClan& clan, const VXUser& user, std::optional<ClanRole> role);
    void ChangeRole(Text uName, ClanRole role, bool isPromotion, Text tag);
    void OnOwnershipTransferred(ClanRef clan, UserRef before, UserRef now, Text sent);
    void OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told, Text tag);
    void OnJoinRequestsAnswered(UserRef user, ClanRef clan, const std::vector<VXClanMembershipRequest>& failed,
                                Text tag);
    void TakeInvites(const std::vector<VXGroupInvite>& invites, Text tag);

    bool IsAboutHis(const VXException& exception) const;
    void OnClanSavedDataRetrievedEvent(GroupRef group, Text version, const VXGroupState& state, std::string tag);
    void OnClanSavedDataUpdated(GroupRef group, Text version, const VXGroupState& state, std::string tag);
    void OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Text sent);
    void OnLockFailed(const VXException& exception, Text sent);
    QV_ChatHandler* ConnectedChat() const;
    void UpdateChat();

    bool CanPollClan() const;
    void PollClan(std::optional<int64_t> since, Text tag);
    void RefreshAfter(const QV_Clan& clan);
    void OnClanActivityFeedRetrieved(const std::shared_ptr<VXClan>& clan, const std::vector<VXActivityRecord>& records,
                                     Text tag);

    void SearchNext();
    void OnUsersFound(const std::vector<std::shared_ptr<VXUser>>& users, Text tag);
    void OnSessionSent(const Session& session, Text tag);
    void TakeSessions(const std::vector<VXHistoryRecord>& records, Text tag);
    void TakeLeagues(const std::vector<VXNotificationMessage>& messages, Text tag);
    void TakeRequests(const std::vector<VXNotificationMessage>& messages, Text tag);
    void OnNotificationMsgsReceived(const std::vector<VXNotificationMessage>& messages, Text tag);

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
    struct Search
    {
        std::string name, tag;
        std::vector<const char*> attributes; // that are still to be searched, the last one first
        std::vector<User> found;
        bool isBeginning = false; // of their names
    };
    Search m_search;
    int64_t m_inventoryAskedOn = 0; // in seconds since 1970; 0: it has come
    std::string m_polledFor;        // whose messages have come

    ClanMembership m_membership{*this};
    bool bClanActivityBusy = false; // more of its activities were asked for
    bool bForceResetInProgress = false;
    std::vector<QV_ClanJoinRequest> tempAcceptedRequests, tempRejectedRequests; // answered last
    std::vector<User> tempInviteUsers;                                          // while they are invited
    bool bIsJoining = false;                                                    // the chat
    bool bReconnectChatServer = false; // it must be asked anew where the chat is
};

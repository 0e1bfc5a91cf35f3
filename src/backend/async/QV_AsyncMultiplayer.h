// The one object through which the game reaches its backend: it keeps who is logged in, asks, and tells everybody what
// came of it by its static events. Each ends with the tag that the caller gave. There is none while the game has no
// server; everything here can be asked all the same, and nobody is left waiting.
//
//     m_connections.Add(QV_AsyncMultiplayer::OnLoginSuccessEvent, this, &Greeting::Show);
//     if (auto* backend = QV_AsyncMultiplayer::Instance()) backend->GetProfile("Oak", "friend");
#pragma once

#include "backend/async/QV_Enums.h"
#include "backend/client/BusyCount.h"
#include "engine/base/Connections.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class QV_ChatChannel;
class QV_ChatHandler;
class QV_Clan;
class QV_ClanActivities;
class QV_ClanInvites;
class QV_ClanJoinRequests;
class QV_ClanRoles;
class QV_ClanWallet;
class QV_Friends;
struct QV_GlobalInventory;
class QV_League;
class QV_LeagueGroup;
class QV_Leagues;
class QV_Player;
class QV_Sessions;
class QV_UserInventory;
class VXClan;
class VXInventory;
class VXUser;
class VXUserGroup;
class VXUserInventory;
struct QV_ClanActivity;
struct QV_ClanActivityItemRequested;
struct QV_ClanInvite;
struct QV_ClanJoinRequest;
struct QV_ClanLock;
struct QV_ClanProfileScores;
struct QV_FriendRequest;
struct QV_GameScore;
struct QV_GameScores;
struct QV_GiftData;
struct QV_GiftRequest;
struct QV_Item;
struct QV_Login;
struct QV_ProfileScores;
struct QV_Session;
struct QV_User;
struct QV_Wallet;
struct VXActivityRecord;
struct VXAppState;
struct VXClanMembershipRequest;
struct VXException;
struct VXGroupInvite;
struct VXGroupState;
struct VXHistoryRecord;
struct VXNotificationMessage;
struct VXInventoryItem;
struct VXProfileScores;
struct VXUserInventoryItem;
struct VXWallet;

class QV_AsyncMultiplayer : public Component
{
public:
    using Text = const std::string&;
    using TextMap = OrderedMap<std::string, std::string>;
    using User = std::shared_ptr<const QV_User>;
    using Player = std::shared_ptr<QV_Player>;
    using Clan = std::shared_ptr<QV_Clan>;
    using Activity = std::shared_ptr<QV_ClanActivity>;
    using League = std::shared_ptr<QV_League>;
    using Session = std::shared_ptr<QV_Session>;
    using ChatChannel = std::shared_ptr<QV_ChatChannel>;
    template <class T> using List = const std::vector<T>&;
    using Failure = Event<int /* code */, Text, Text /* tag */>;

    static QV_AsyncMultiplayer* Instance() { return instance.Get(); }

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name
#define EVENTS(succeeded, failed, ...)                                                                                 \
    EVENT(succeeded, __VA_ARGS__ __VA_OPT__(, ) Text /* tag */);                                                       \
    [[clang::no_destroy]] static inline constinit Failure failed

    // --- What concerns all requests

    static inline auto& OnStartIndicatorEvent = BusyCount::OnStarted;
    static inline auto& OnStopIndicatorEvent = BusyCount::OnStopped;
    EVENT(OnSuccessEvent, Text /* tag */);
    EVENT(OnFailureEvent, const VXException&, Text /* tag */);
    EVENT(OnNetworkSuccessEvent, Text /* tag */);
    [[clang::no_destroy]] static inline constinit Failure OnNetworkFailureEvent;
    [[clang::no_destroy]] static inline constinit Failure OnServerErrorEvent;
    EVENT(OnUserLockedEvent, Text /* message */, Text /* tag */);
    EVENT(OnServerUnderMaintenanceEvent, Text /* message */, Text /* tag */);

    // --- The server's time

    EVENTS(OnAsyncSuccessEvent, OnAsyncFailedEvent, int64_t /* its first time, in seconds since 1970 */);
    EVENTS(OnCurrentTimeSuccessEvent, OnCurrentTimeFailureEvent, int64_t /* seconds */, const DateTime&);
    EVENT(OnDateTimeChanged, double /* seconds that the device's clock was moved by while the game slept */);
    EVENT(OnDateTimeMismatched, int64_t /* seconds that the device's clock is ahead */);

    // --- Login and profile

    EVENTS(OnCreateLoginSuccessEvent, OnCreateLoginFailureEvent, const Player&);
    EVENT(OnLoginSuccessEvent, const Player&, Text /* tag */);
    EVENT(OnLoginFailureEvent, int /* code */, Text, const Json& /* extra data */, Text /* tag */);
    EVENTS(OnGetProfileSuccessEvent, OnGetProfileFailureEvent, const User&);
    EVENTS(OnUpdateProfileSuccessEvent, OnUpdateProfileFailureEvent, const Player&);
    EVENTS(OnUpdateGameDataSuccessEvent, OnUpdateGameDataFailureEvent, const Player&);
    EVENTS(OnDeleteProfileAttributesSuccessEvent, OnDeleteProfileAttributesFailureEvent, const Player&);
    EVENTS(OnLinkAccountSuccessEvent, OnLinkAccountFailureEvent, QV_Login_Type);
    EVENTS(OnDeLinkSocialAccountSuccessEvent, OnDeLinkSocialAccountFailureEvent);
    EVENTS(OnUpdateDeviceIDSuccessEvent, OnUpdateDeviceIDFailureEvent);
    EVENTS(OnUpdateUserNameSuccessEvent, OnUpdateUserNameFailureEvent, Text /* new name */, Text /* old */,
           bool /* he was a guest */);
    EVENTS(OnSearchProfilesSuccessEvent, OnSearchProfilesFailureEvent, List<QV_Login>);
    EVENTS(OnSearchUsersSuccessEvent, OnSearchUsersFailureEvent, List<User>);
    EVENTS(OnSetFacebookTokenSuccessEvent, OnSetFacebookTokenFailureEvent);
    EVENTS(OnUpdateDisplayNameSuccessEvent, OnUpdateDisplayNameFailureEvent);
    EVENTS(OnRegisterDeviceTokenSuccessEvent, OnRegisterDeviceTokenFailureEvent);
    EVENTS(OnUnRegisterDeviceTokenSuccessEvent, OnUnRegisterDeviceTokenFailureEvent);
    EVENTS(OnPostNotificationSuccessEvent, OnPostNotificationFailureEvent);
    EVENT(OnNotificationPollCalledOnce); // since the login

    // --- Saved data and goods

    EVENT(OnUserSaveDataModified, bool /* by another device */, Text /* tag */);
    EVENTS(OnGetUserSavedDataSuccessEvent, OnGetUserSavedDataFailureEvent, const User&, const TextMap&,
           Text /* version */);
    EVENTS(OnUpdatePlayerSavedDataSuccessEvent, OnUpdatePlayerSavedDataFailureEvent, const User&, const TextMap&);
    EVENTS(OnGetWalletSuccessEvent, OnGetWalletFailureEvent, const QV_Wallet&);
    EVENTS(OnCreditWalletSuccessEvent, OnCreditWalletFailureEvent, const QV_Wallet&);
    EVENTS(OnDebitWalletSuccessEvent, OnDebitWalletFailureEvent, const QV_Wallet&);
    EVENTS(OnGlobalInventroySuccessEvent, OnGlobalInventroyFailureEvent);
    EVENTS(OnUserInventroySuccessEvent, OnUserInventroyFailureEvent, const QV_UserInventory&);
    EVENTS(OnUserInventoryCreditedEvent, OnUserInventroyCreditFailureEvent,
           const QV_UserInventory* /* null: another's */, const QV_Item&);
    EVENTS(OnUserInventoryDebitedEvent, OnUserInventroyDebitFailureEvent, const QV_UserInventory&, const QV_Item&);
    EVENTS(OnUpdateUserItemSuccessEvent, OnUpdateUserItemFailureEvent, const QV_UserInventory&, const QV_Item&);
    EVENTS(OnUserInventoryItemsClearedEvent, OnUserInventoryItemsClearFailureEvent, const QV_UserInventory&);
    EVENT(OnUserInventoryUpdated, const QV_UserInventory&, Text /* tag */);

    // --- Scores and leagues

    // The game itself keeps which leagues somebody plays, and pays for them.

    EVENTS(OnUpdateProfileScoresSuccessEvent, OnUpdateProfileScoresFailureEvent, const QV_ProfileScores&);
    EVENTS(OnGetProfileScoresSuccessEvent, OnGetProfileScoresFailureEvent, const QV_ProfileScores&);
    EVENTS(OnGetGameScoresSuccessEvent, OnGetGameScoresFailureEvent, const QV_GameScores&);
    EVENTS(OnGetGlobalGameScoresSuccessEvent, OnGetGlobalGameScoresFailureEvent, const QV_GameScores&);
    EVENTS(OnGetNearByGameScoresSuccessEvent, OnGetNearByGameScoresFailureEvent, const QV_GameScores&);
    EVENTS(OnGetMyGameScoreSuccessEvent, OnGetMyGameScoreFailureEvent, const QV_GameScore&);
    EVENTS(OnResetGameScoresSuccessEvent, OnResetGameScoresFailureEvent, Text /* leaderboard */, const League&);
    EVENTS(OnGetRunningLeaguesSuccessEvent, OnGetRunningLeaguesFailureEvent, const QV_Leagues&, List<League> /* new */);
    EVENTS(OnGetFutureLeaguesSuccessEvent, OnGetFutureLeaguesFailureEvent, const QV_Leagues&, List<League> /* new */);
    EVENTS(OnGetCompletedLeaguesSuccessEvent, OnGetCompletedLeaguesFailureEvent, const QV_Leagues&,
           List<League> /* new */);
    EVENTS(OnGetLeagueInfoSuccessEvent, OnGetLeagueInfoFailureEvent, const League&);
    EVENTS(OnGetLeagueGroupSuccessEvent, OnGetLeagueGroupFailureEvent, const QV_LeagueGroup&, const League&);
    EVENT(OnLeaguesStartedEvent, const QV_Leagues&, List<League>, Text /* tag */);
    EVENT(OnLeaguesCompletedEvent, const QV_Leagues&, List<League>, Text /* tag */);
    EVENT(OnLeaguesUpcomingEvent, const QV_Leagues&, List<League>, Text /* tag */);

    // --- Other players

    EVENTS(OnGetUsersSuccessEvent, OnGetUsersFailureEvent, List<User>);
    EVENTS(OnOpponentSelectedSuccessEvent, OnOpponentSelectedFailureEvent, const Session&, const User&);
    EVENTS(OnGetSessionsSuccessEvent, OnGetSessionsFailureEvent, const QV_Sessions&, List<Session> /* recent ones */);
    EVENTS(OnSendSessionSuccessEvent, OnSendSessionFailureEvent, const Session&, int /* its place; -1: in none */);
    EVENTS(OnGetFriendListSuccessEvent, OnGetFriendListFailureEvent, const QV_Friends&);
    EVENTS(OnSendFriendRequestsSuccessEvent, OnSendFriendRequestsFailureEvent, int64_t /* sent */);
    EVENTS(OnGetPendingFriendRequestsSuccessEvent, OnGetPendingFriendRequestsFailureEvent, List<QV_FriendRequest>);
    EVENTS(OnReplyFriendRequestSuccessEvent, OnReplyFriendRequestFailureEvent);
    EVENTS(OnSendGiftRequestsSuccessEvent, OnSendGiftRequestsFailureEvent, const QV_GiftRequest&);
    EVENTS(OnGetPendingGiftRequestsSuccessEvent, OnGetPendingGiftRequestsFailureEvent, List<QV_GiftRequest>);
    EVENTS(OnReplyGiftRequestSuccessEvent, OnReplyGiftRequestFailureEvent, const QV_GiftRequest* /* null: unknown */);
    EVENTS(OnSendItemRequestsSuccessEvent, OnSendItemRequestsFailureEvent, const QV_Item&);
    EVENTS(OnReplyItemRequestSuccessEvent, OnReplyItemRequestFailureEvent, const QV_Item&);

    // --- Clans

    EVENT(OnCreateClanSuccessEvent, const Clan&, Text /* tag */);
    EVENT(OnCreateClanFailureEvent, int /* code */, Text, const Json& /* extra data */, Text /* tag */);
    EVENTS(OnClanInfoSuccessEvent, OnClanInfoFailureEvent, const Clan&);
    EVENT(OnClanUpdateSuccessEvent, const Clan&, Text /* tag */);
    EVENT(OnClanUpdateFailureEvent, int /* code */, Text, const Json& /* extra data */, Text /* tag */);
    EVENTS(OnLeaveClanSuccessEvent, OnLeaveClanFailureEvent);
    EVENTS(OnResetClanSuccessEvent, OnResetClanFailureEvent);
    EVENTS(OnResetClanRolesCountsSuccessEvent, OnResetClanRolesCountsFailureEvent, const Clan&);
    EVENTS(OnDeleteClanSuccessEvent, OnDeleteClanFailureEvent, Text /* name */, Text /* id */);
    EVENTS(OnDeleteClanAttributesSuccessEvent, OnDeleteClanAttributesFailureEvent, const Clan&);
    EVENTS(OnUpdateClanExistingEventsDataSuccessEvent, OnUpdateClanExistingEventsDataFailureEvent, const TextMap&);
    EVENTS(OnListClansSuccessEvent, OnListClansFailureEvent, List<Clan>);
    EVENTS(OnSearchClansSuccessEvent, OnSearchClansFailureEvent, List<Clan>);
    EVENTS(OnClanJoinRequestSuccessEvent, OnClanJoinRequestFailureEvent, const User&, const Clan&);
    EVENT(OnClanJoinRequestRejected, const Clan&);
    EVENTS(OnClanAutoJoinedSuccessEvent, OnClanAutoJoinedFailureEvent, const Clan&);
    EVENT(OnPlayerJoinedClanEvent, Text /* name */, Text /* id */, Text /* tag */);
    EVENT(OnPlayerLeftClanEvent, Text /* name */, Text /* id */, Text /* tag, or why */);
    EVENTS(OnClanListMembersSuccessEvent, OnClanListMembersFailureEvent, const Clan&);
    EVENTS(OnRemoveClanMemberSuccessEvent, OnRemoveClanMemberFailureEvent, const User&);
    EVENT(OnClanMemberKickedEvent, Text /* clan's name */, Text /* its id */, Text /* who */, Text /* by whom */);
    EVENT(OnClanDissolvedEvent, Text /* name */, Text /* id */, Text /* owner */);
    EVENTS(OnClanListJoinRequestsSuccessEvent, OnClanListJoinRequestsFailureEvent, const QV_ClanJoinRequests&,
           List<QV_ClanJoinRequest> /* new */);
    EVENTS(OnClanRespondJoinRequestsSuccessEvent, OnClanRespondJoinRequestsFailureEvent,
           List<QV_ClanJoinRequest> /* accepted */, List<QV_ClanJoinRequest> /* rejected */);
    EVENTS(OnClanInviteSentSuccessEvent, OnClanInviteSentFailureEvent, List<User>);
    EVENTS(OnGetPendingClanInvitesSuccessEvent, OnGetPendingClanInvitesFailureEvent, const QV_ClanInvites&,
           List<QV_ClanInvite> /* that came */);
    EVENTS(OnClanTransferOwnershipSuccessEvent, OnClanTransferOwnershipFailureEvent, const User& /* new owner */);
    EVENTS(OnClanPromotionSuccessEvent, OnClanPromotionFailureEvent, const User&);
    EVENTS(OnClanDemotionSuccessEvent, OnClanDemotionFailureEvent, const User&);
    EVENTS(OnClanPostMsgSuccessEvent, OnClanPostMsgFailureEvent);
    EVENTS(OnGetClanSavedDataSuccessEvent, OnGetClanSavedDataFailureEvent, const Clan&, const TextMap&);
    EVENTS(OnUpdateClanSavedDataSuccessEvent, OnUpdateClanSavedDataFailureEvent, const Clan&, const TextMap&);
    EVENT(OnAcquireClanLockSuccessEvent, const QV_ClanLock*, Text /* key; empty: of the whole clan */, Text /* tag */);
    EVENT(OnAcquireClanLockFailureEvent, const QV_ClanLock* /* whoever has it */, int, Text, Text /* tag */);
    EVENTS(OnReleaseClanLockSuccessEvent, OnReleaseClanLockFailureEvent, Text /* key */);
    EVENT(OnClanLockExpired);
    EVENTS(OnUpdateClanProfileScoresSuccessEvent, OnUpdateClanProfileScoresFailureEvent, const QV_ClanProfileScores&);
    EVENTS(OnGetClanProfileScoresSuccessEvent, OnGetClanProfileScoresFailureEvent, const QV_ClanProfileScores&);
    EVENTS(OnGetClanWalletSuccessEvent, OnGetClanWalletFailureEvent, const QV_ClanWallet&);
    EVENTS(OnClanWalletCreditSuccessEvent, OnClanWalletCreditFailureEvent, const QV_ClanWallet&);
    EVENTS(OnClanWalletDebitSuccessEvent, OnClanWalletDebitFailureEvent, const QV_ClanWallet&);
    EVENT(OnClanWalletUpdatedEvent, const QV_ClanWallet&, Text /* tag */);
    EVENT(OnClanJoinedLeagueGroup, const League&);
    EVENT(OnClanActivitiesReceived, const QV_ClanActivities&, List<Activity> /* new */, Text /* tag */);
    EVENT(OnClanMissedDonationNotification, List<Activity>);
    EVENT(OnClanDonationRequestReceived, const QV_ClanActivity&, const User&, int64_t /* amount */, Text /* kind */);
    EVENT(OnClanDonationReceived, const QV_ClanActivity&, const User&, int64_t /* amount */, Text /* kind */);

    // --- Chat

    EVENTS(OnJoinChatServerSuccessEvent, OnJoinChatServerFailureEvent, List<ChatChannel>);
    EVENT(OnJoinChatChannelSuccessEvent, const ChatChannel&, Text /* tag */);
    EVENT(OnChatMessageReceivedEvent, const ChatChannel& /* where there are new lines, also the player's own */);
    EVENTS(OnChatMessageSentSuccessEvent, OnChatMessageSentFailureEvent, const ChatChannel&, Text /* whose */,
           Text /* message */);
    EVENT(OnChatChannelsRefreshedEvent, List<ChatChannel> /* where somebody came, went or fell silent */);
    EVENT(OnChatUserOnlineStatus, Text /* who was asked for */, bool /* he is there */);
    EVENT(OnChatServerDisconnected);
    EVENT(OnChatConnectionError, int /* code */, Text);
    EVENT(OnChatUserNickArbitrary);       // the server knows him by none of his names, so he can't chat
    EVENT(OnChatMultipleConnectionFound); // another device of his is there, too
    EVENT(OnRefreshLeagueLeaderboard, const League&, Text /* tag */);
    EVENT(OnChatCustomDataRefreshEvent, Text /* data */, Text /* tag */); // another game's notice

#undef EVENTS
#undef EVENT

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

    static bool IsTimerInitialized() { return currentTimeInSeconds > 0.0; }
    static int64_t TimeInSeconds() { return static_cast<int64_t>(currentTimeInSeconds); }
    static DateTime CurrentDateTime() { return DateTime::FromUnixSeconds(currentTimeInSeconds); }
    void GetCurrentTime(Text tag);

    // --- Who is logged in. The first three stay on the device, so that he is next time

    // Whoever has no account plays without one, and nobody signs in by Google.

    static inline auto& userName = *new std::string;
    static inline QV_Login_Type loginType = QV_Login_Type::None;
    static inline auto& name = *new std::string;
    static inline bool bIsLoggedIn = false;
    static inline bool bIsNewUser = false; // his account was made in this run
    Player player;
    std::shared_ptr<VXUser> currentPlayerUser;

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
    /// Which of his names others see: one of QV_ServerLayer's DisplayName.
    void UpdateDisplayName(Text displayName, Text tag);
    void SearchProfiles(const TextMap& queries, Text tag);
    /// What the player has as his gameData.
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
    /// Facebook, Google or Apple. A guest gets the account's id as his name.
    void LinkAccount(QV_Login_Type type, const SocialAccount& account, Text tag);
    void DeLinkSocialAccount(QV_Login_Type type, Text tag);
    void SetAccessToken(QV_Login_Type type, Text id, Text token, const DateTime& expiry, Text tag);

    // --- What he has stored

    static inline auto& savedData = *new TextMap; // as far as it is known
    bool IsSaveDataBusy = false;                  // it is on its way
    /// Without keys, all of it; without a version, the latest.
    void GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys, Text version, Text tag);
    /// Whether another device has written meanwhile; OnUserSaveDataModified answers, unless the question fails.
    void CheckUserSaveDataChanged(Text tag);
    /// He plays on several.
    static bool HasMultipleDevices();
    /// Only what is given is sent; the backend keeps everything else. False where nothing went out.
    bool UpdatePlayerSavedData(TextMap data, bool bForced, Text tag);

    // --- What he owns there

    std::shared_ptr<QV_UserInventory> userInv;
    std::shared_ptr<QV_GlobalInventory> globalInv;
    void LoadGlobalInventory(Text tag);
    void UpdateUserInventoryItem(const QV_Item& item, const std::map<std::string, std::string>& attribs, Text tag);
    /// With a key, it happens once, however often it is asked for; also where it has happened already.
    void DebitUserInventory(const QV_Item& item, Text tag, Text once = {});
    void TransferItemGlobalToUserInventory(const QV_Item& item, Text tag);
    /// Something new for another member of his clan.
    void TransferItemGlobalToUserInventory(const QV_Item& item, const QV_User& toUser, Text tag, Text once = {});
    /// Some of his own.
    void TransferItemFromUserToUserInventory(Text itemName, int64_t qty, Text toUserName, Text tag);
    /// What he has there. Asked again soon, it waits for the answer.
    void LoadUserInventory(Text tag);
    /// Each of these also tells by OnGetWalletSuccessEvent what is there now.
    void GetWallet(Text uName, Text tag);
    void CreditWallet(const std::map<std::string, float>& currencies, Text tag);
    void DebitWallet(const std::map<std::string, float>& currencies, Text tag);

    // --- Whom he meets

    std::vector<User> matchMakingUsers; // found last
    Session currentSession;             // with the opponent chosen last
    /// Others of about his level.
    void GetUsers(int limit, const TextMap& customQueries, Text tag);
    /// By the name that others see, else by his user name, else by his first name.
    void SearchUsers(Text searched, bool isUserName, Text tag, bool isBeginning = false);
    /// Begins a match with him, which may answer an earlier one or count for a league.
    void SelectOpponent(const User& opponent, const Session& revenge, const QV_League* league, Text tag);
    /// Whoever was found last, or anybody of that name.
    void SelectOpponent(Text oppnName, const QV_League* league, Text tag);
    void TakeRevenge(const Session& revenge, bool bRevengeLooping, Text tag);
    /// Once its result is known; the opponent hears of it.
    void SendSession(const Session& session, Text tag);
    /// Those that he has fought, and those against his team.
    void GetSessions(int limit, Text tag);

    /// The best so many of a board, with the player's own place and his friends.
    void GetGameScores(Text leaderboardId, int max, const TextMap& extra_params, Text tag);
    void GetGlobalGameScores(Text leaderboardId, int max, const TextMap& extra_params, Text tag);
    void GetMyGameScores(Text leaderboardId, const TextMap& extra_params, Text tag);
    void GetNearByGameScores(Text leaderboardId, int top, int higher, int lower, const TextMap& extra_params, Text tag);
    /// For developers, whose servers allow it: all of its scores become that one, or go.
    void ResetGameScores(Text leaderboardId, std::optional<double> reset_score, const TextMap& extra_params, Text tag);

    void GetRunningLeagues(Text tag);
    void GetFutureLeagues(int startIndex, int limit, Text tag);
    void GetLeagueInfo(Text league_id, Text tag);
    // The same from the league service, where the game has one. It is told how he plays, and chooses for him.
    static bool HasLeagueService();
    void GetRunningLeagues_QV(Text tag);
    void GetUpcomingLeagues_QV(int count, Text tag);
    void GetCompletedLeagues_QV(int count, int64_t expired_duration_sec, Text tag);
    void GetLeagueInfo_QV(Text league_id, Text tag);
    /// Puts him, or his clan, into one where he is in none yet. The league then knows it.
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

    // --- His clan, and others. What a method says of the player's clan does nothing while he is in none

    static inline bool bActivityPollInProgress = false;
    static inline bool IsActivitiesPolledOnce = false;
    /// Of what is asked for his clan while he logs in. He can play without it.
    static constexpr const char* clanTag = "clanMiscData";
    std::vector<Clan> clanList; // listed last
    std::shared_ptr<QV_ClanRoles> clanRoles;

    /// Null while he is in none.
    Clan PlayersClan() const;

    /// What the backend has no field for becomes one of its attributes. With a key, it happens once, as with all below
    /// that take one.
    void CreateClan(Json attribs, Text tag, Text once = {});
    /// He is in it at once, or waits until he is let in: OnPlayerJoinedClanEvent tells.
    void SendClanJoinRequest(const Clan& clan, ClanRole role, Text inviteID, Text tag);
    void LeaveClan(Text tag);
    /// Where what the backend holds of him is wrong.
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
    /// Of a clan that he may have left meanwhile.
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
    /// Tells the others that somebody got what he had asked for.
    void PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item, Text customData,
                                          Text tag);
    void SendItemRequests(const QV_Item& item, ItemRequestFrom requestFrom, int64_t requestExpirySec, Text tag);
    void ReplyItemRequest(const QV_Item& item, const QV_ClanActivityItemRequested& request, Text tag);

    // --- His way into the chat

    std::shared_ptr<QV_ChatHandler> chatHandler; // null: he doesn't chat
    bool ShouldConnectChatServer() const;
    /// Channels beside his own and his clan's, whose id may stand in their names as "<clan_id>".
    void JoinChatServer(std::vector<std::string> channels, Text tag);
    /// One more, by its name: OnJoinChatChannelSuccessEvent tells once he is in it.
    void JoinChatChannel(Text name, Text tag);
    void DisconnectChatServer();
    void ReconnectChatServer();
    /// False where it can't go out now.
    bool SendChatMessage(const QV_ChatChannel& channel, Text message);
    /// To one other player.
    bool SendChatMessage(Text uName, Text dName, Text message);
    /// What was said there before he came. His clan's is asked for anyway.
    void GetChatHistory(const QV_ChatChannel& channel);

    /// What waits for him is asked for until that is stopped; 0 seconds: as often as before.
    void StartPollingNotifications(int seconds, Text tag);
    void PollNotificationsOnce(Text tag);
    void StopPollingNotifications();
    /// Waits for another user until he plays.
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
    static inline double currentTimeInSeconds = 0.0; // since 1970; 0: no server has told it yet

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

    void AdvanceClock();
    void TakeTime(int64_t seconds, Text tag);
    void WatchNetwork();
    std::string ResetOnError(std::string tag);

    std::shared_ptr<VXUser> GetUser(Text uName) const;
    bool HasPlayer() const { return player && currentPlayerUser; }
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
    /// The player's own where it's his clan, otherwise a new one. Never null.
    Clan RecordOf(const VXUserGroup& group) const;
    /// The clan that his profile names is his.
    void FollowProfile(const VXUser& user, Text tag);
    void InitializeClan(ClanRef vxClan);
    void CopyFromClan(ClanRef vxClan);
    void KeepInProfile(ClanRef vxClan);
    void TakeClanMiscData();
    void UpdateClanMiscData();
    void SendClanMiscData();
    /// Where his profile still says that he is in one.
    void TellThatHeLeft();
    /// The player isn't in it any more; bLeft: his profile says so, too.
    void ClearClan(Text clan_id, bool bLeft);
    /// The same, and everybody hears of it.
    void LoseClan(std::string clan_name, std::string clan_id, Text why);
    void TakeClanNews(const std::vector<VXNotificationMessage>& messages, Text tag);
    void OnLetIn(Text tag);
    void OnEventJoined(const Json& told);
    void OnMemberGone(const Json& told, bool isExpelled);
    void OnDissolved(const VXClan& clan);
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
    int m_networkInterval = 0; // seconds; 0: nobody wants to hear of it
    bool bNetworkStatus = true;
    double m_networkLookedAt = 0.0, m_clockAdvancedAt = 0.0, m_timeAskedAt = 0.0; // seconds since the start
    int m_slowSteps = 0;
    bool blockTimeHack = false, runOnFixedDelta = false;
    DateTime pauseDateTime;
    double m_pausedAt = 0.0, m_pauseSeconds = 0.0;
    bool m_isPaused = false;

    bool IsSoftLogin = false; // he comes back by what the device has kept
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

    double getClanMembersTimestamp = 0.0; // asked for, in seconds since the start
    bool bClanActivityBusy = false;       // more of its activities were asked for
    bool bForceResetInProgress = false;
    Clan tempCachedClan;                                                        // that he wanted to join last
    std::vector<QV_ClanJoinRequest> tempAcceptedRequests, tempRejectedRequests; // answered last
    std::vector<User> tempInviteUsers;                                          // while they are invited
    bool bIsJoining = false;                                                    // the chat
    bool bReconnectChatServer = false; // it must be asked anew where the chat is
};

// All requests to the backend, one per line: how each is sent, whether repeating it would do harm, and the two events
// that end it. They are sent as a Request; the rest of the game listens to the events:
//
//     m_connections.Add(Vantorix::Events::Wallet::OnWalletDebitSuccess, this, &Purse::Show);
//
// Every event ends with the caller's tag. Requests that book something must not be repeated, so they are only sent
// again if no connection came about.
#pragma once

#include "backend/client/ReplyTag.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class DateTime;
class Json;
class VXClan;
class VXFaction;
class VXGroupInventory;
class VXInventory;
class VXSession;
class VXUser;
class VXUserGroup;
class VXUserInventory;
enum class ClearLBAction : int;
enum class SessionResult : int;
struct Achievement;
struct ChatConnectionInfo;
struct LBEntry;
struct UserAchievement;
struct VXActivityRecord;
struct VXAppState;
struct VXClanMembershipRequest;
struct VXClanRole;
struct VXException;
struct VXFriend;
struct VXFriendRequest;
struct VXGiftItem;
struct VXGiftRequest;
struct VXGroupConfig;
struct VXGroupInventoryItem;
struct VXGroupInvite;
struct VXGroupProfileScores;
struct VXGroupState;
struct VXGroupTrailRecord;
struct VXGroupWallet;
struct VXHistoryRecord;
struct VXInventoryItem;
struct VXLeaderboard;
struct VXLeague;
struct VXLeagueSegmentInfo;
struct VXNotificationMessage;
struct VXProfileScores;
struct VXQuest;
struct VXUserInventoryItem;
struct VXUserQuestProgress;
struct VXWallet;

namespace Vantorix {

struct Timer;

enum REQ_TYPE : int
{
    HTTP_GET,
    HTTP_POST
};

enum Effect : int
{
    Safe, // the request has the same result if it is sent twice
    Books
};

using FailureEvent = AnswerEvent<const VXException&>;

struct OperationInfo
{
    const char* name;
    REQ_TYPE type;
    const char* path; // path of the request's web address, after the server's name and the app's name
    Effect effect;
    FailureEvent& failed;
};

template <class... Results> struct Operation : OperationInfo
{
    AnswerEvent<Results...>& succeeded;
};

}

namespace Vantorix::Events {

using Text = const std::string&;
using UserRef = const std::shared_ptr<VXUser>&;
using SessionRef = const std::shared_ptr<VXSession>&;
using GroupRef = const std::shared_ptr<VXUserGroup>&;
using ClanRef = const std::shared_ptr<VXClan>&;
using FactionRef = const std::shared_ptr<VXFaction>&;
template <class T> using List = const std::vector<T>&;
template <class T> using Shared = const std::shared_ptr<T>&;
// names of what the server has refused, each with the reason
using Refusals = const std::vector<std::pair<std::string, VXException>>&;
using Members = const std::vector<std::pair<std::shared_ptr<VXUser>, std::string>>&; // members with their roles

#define SHARED_OPERATION(name, type, path, effect, succeeded, failed, ...)                                             \
    static inline const Operation<__VA_ARGS__> name { {#name, type, path, effect, failed}, succeeded }
#define OPERATION(name, type, path, effect, succeeded, failed, ...)                                                    \
    [[clang::no_destroy]] static inline constinit AnswerEvent<__VA_ARGS__> succeeded;                                  \
    [[clang::no_destroy]] static inline constinit FailureEvent failed;                                                 \
    SHARED_OPERATION(name, type, path, effect, succeeded, failed, __VA_ARGS__)

// clang-format off

/// Events of the whole client, which may concern any request. The request's own failure event may follow.
struct VXManager
{
    [[clang::no_destroy]] static inline constinit FailureEvent OnNetworkError;
    // raised for each request that gets no answer
    [[clang::no_destroy]] static inline constinit FailureEvent OnServerError;
    [[clang::no_destroy]] static inline constinit FailureEvent OnProfileLockedError;
    [[clang::no_destroy]] static inline constinit FailureEvent OnServerMaintenanceError;
};

struct UserProfile
{
    OPERATION(create,      HTTP_POST, "profile/{0}/{1}/new",            Books, OnProfileCreated,         OnProfileCreationFailed, UserRef);
    SHARED_OPERATION(findCreated, HTTP_GET, "profile/{0}/{1}",          Safe,  OnProfileCreated,         OnProfileCreationFailed, UserRef);
    OPERATION(login,       HTTP_POST, "profile/{0}/{1}/login",          Safe,  OnLoginSucceeded,         OnLoginFailed, UserRef);
    OPERATION(logout,      HTTP_GET,  "profile/{0}/{1}/logout",         Safe,  OnLogoutSucceeded,        OnLogoutFailed, UserRef);
    OPERATION(fetch,       HTTP_GET,  "profile/{0}/{1}",                Safe,  OnProfileRetrieved,       OnProfileRetrievalFailed, UserRef);
    SHARED_OPERATION(fetchAtLogin, HTTP_GET, "profile/{0}/{1}",         Safe,  OnLoginSucceeded,         OnProfileRetrievalFailed, UserRef);
    OPERATION(update,      HTTP_POST, "profile/{0}/{1}",                Safe,  OnProfileUpdated,         OnProfileUpdateFailed, UserRef);
    OPERATION(search,      HTTP_POST, "profile/search",                 Safe,  OnProfileSearchCompleted, OnProfileSearchFailed, List<std::shared_ptr<VXUser>>);
    OPERATION(history,     HTTP_GET,  "profile/{0}/{1}/history",        Safe,  OnHistoryRetrieved,       OnHistoryRequestFailed, UserRef, List<VXHistoryRecord>, int64_t /* next start */);
    OPERATION(deleteAttrs, HTTP_POST, "profile/{0}/{1}/attribs/delete", Safe,  OnProfileAttrsDeleted,    OnProfileAttrsDeletionFailed, UserRef);
};

struct Wallet
{
    OPERATION(list,   HTTP_GET,  "wallet/{0}/{1}",        Safe,  OnWalletUpdated,       OnWalletUpdateFailed, VXWallet&);
    OPERATION(debit,  HTTP_POST, "wallet/{0}/{1}/debit",  Books, OnWalletDebitSuccess,  OnWalletDebitFailed,  VXWallet&);
    OPERATION(credit, HTTP_POST, "wallet/{0}/{1}/credit", Books, OnWalletCreditSuccess, OnWalletCreditFailed, VXWallet&);
};

struct Timer
{
    OPERATION(currentTime, HTTP_GET, "timer/current_time", Safe,  OnCurrentTimeRequestSuccess, OnCurrentTimeRequestFailed, int64_t /* seconds since 1970 */, const DateTime&);
    OPERATION(add,         HTTP_GET, "timer/{0}/{1}/add",  Books, OnTimerAddSuccess,           OnTimerAddFailed,           const Vantorix::Timer&);
    OPERATION(cancel,      HTTP_GET, "timer/{0}/cancel",   Safe,  OnTimerCancelSuccess,        OnTimerCancelFailed,        const Vantorix::Timer&);
};

struct Storage
{
    OPERATION(fetch,    HTTP_GET,  "storage/{0}/{1}/{2}",      Safe, OnStateRetrieved,     OnStateRetrievalFailed,    UserRef, Text /* version */, const VXAppState&);
    OPERATION(update,   HTTP_POST, "storage/{0}/{1}/{2}",      Safe, OnStateUpdated,       OnStateUpdateFailed,       UserRef, Text /* version */, const VXAppState&);
    OPERATION(listKeys, HTTP_GET,  "storage/{0}/{1}/{2}/keys", Safe, OnStateKeysRetrieved, OnStateKeyRetrievalFailed, UserRef, Text /* version */, const std::optional<std::vector<std::string>>&);
};

struct Social
{
    OPERATION(updateToken,        HTTP_POST, "social/graph/{0}/{1}/token",                     Safe,  OnTokenUpdateSuccess,      OnTokenUpdateFailed);
    OPERATION(listFriends,        HTTP_GET,  "social/graph/{0}/{1}",                           Safe,  OnFriendListRetrieved,     OnFriendListRetrievalFailed, List<VXFriend>);
    OPERATION(requestFriends,     HTTP_POST, "social/graph/{0}/{1}/friend_requests",           Books, OnFriendRequestsSent,      OnFriendRequestSendFailed, int64_t /* found */);
    OPERATION(listFriendRequests, HTTP_GET,  "social/graph/{0}/{1}/friend_requests",           Safe,  OnFriendRequestsRetrieved, OnFriendRequestRetrievalFailed, List<VXFriendRequest>);
    OPERATION(replyToFriend,      HTTP_POST, "social/graph/{0}/{1}/friend_requests/reply",     Books, OnFriendRequestReplied,    OnFriendRequestReplyFailed);
    OPERATION(unfriend,           HTTP_POST, "social/graph/{0}/{1}/friend_requests/unfriend",  Safe,  OnUnfriendCompleted,       OnUnfriendFailed, UserRef, UserRef);
};

struct Scores
{
    OPERATION(update, HTTP_POST, "scores/profile/{0}/{1}/set", Books, OnProfileScoresUpdated,   OnProfileScoreUpdateFailed,     UserRef, VXProfileScores&);
    OPERATION(fetch,  HTTP_GET,  "scores/profile/{0}/{1}",     Safe,  OnProfileScoresRetrieved, OnProfileScoresRetrievalFailed, UserRef, VXProfileScores&);
};

struct Quests
{
    OPERATION(listAll,        HTTP_GET,  "quests",                      Safe, OnQuestsListRetrieved,      OnQuestsListFailed,              List<VXQuest>);
    OPERATION(listOfUser,     HTTP_GET,  "quests/{0}/{1}",              Safe, OnUserQuestsListRetrieved,  OnUserQuestsListFailed,          List<VXUserQuestProgress>);
    OPERATION(updateStatus,   HTTP_POST, "quests/{0}/{1}/{2}",          Safe, OnUserQuestStatusUpdated,   OnUserQuestStatusUpdateFailed,   const VXUserQuestProgress&);
    OPERATION(updateProgress, HTTP_POST, "quests/{0}/{1}/{2}/progress", Safe, OnUserQuestProgressUpdated, OnUserQuestProgressUpdateFailed, const VXUserQuestProgress&);
};

struct Sessions
{
    OPERATION(create,         HTTP_POST, "session/{0}/{1}/new",                 Books, OnNewSessionCreated,       OnNewSessionFailed, UserRef, Text /* id */, SessionRef);
    OPERATION(updateAttribs,  HTTP_POST, "session/{0}/{1}/{2}/update",          Safe,  OnSessionAttribsUpdated,   OnSessionAttribsUpdateFailed, SessionRef);
    OPERATION(join,           HTTP_POST, "session/{0}/{1}/{2}/join",            Safe,  OnSessionJoined,           OnSessionJoinFailed);
    OPERATION(leave,          HTTP_POST, "session/{0}/{1}/{2}/leave",           Safe,  OnSessionLeft,             OnSessionLeaveFailed);
    OPERATION(act,            HTTP_POST, "session/{0}/{1}/{2}/action",          Books, OnUserActionSubmitted,     OnUserActionFailed, Text /* action */, UserRef /* whose turn is next */, const Json& /* custom data */);
    OPERATION(switchTurn,     HTTP_POST, "session/{0}/{1}/{2}/switch_turn",     Books, OnSwitchTurnSuccess,       OnSwitchTurnFailed, SessionRef, UserRef /* whose turn is next */);
    OPERATION(close,          HTTP_POST, "session/{0}/{1}/{2}/delete",          Safe,  OnSessionClosed,           OnSessionCloseFailed, SessionRef);
    OPERATION(closeSeveral,   HTTP_POST, "session/{0}/{1}/bulk_delete",         Safe,  OnBulkSessionsClosed,      OnBulkSessionsCloseFailed, List<std::string> /* closed */, Refusals /* of the others */);
    OPERATION(challenge,      HTTP_POST, "session/challenge/{0}/{1}/new",       Books, OnNewChallengeSent,        OnNewChallengeFailed, SessionRef, UserRef /* sender */);
    OPERATION(replyChallenge, HTTP_POST, "session/challenge/{0}/{1}/{2}/reply", Books, OnChallengeReplied,        OnChallengeReplyFailed, SessionRef, UserRef /* sender */, Text /* result */);
    OPERATION(sendCompleted,  HTTP_POST, "session/{0}/{1}/new_completed",       Books, OnNewCompletedSessionSent, OnNewCompletedSessionFailed, SessionRef, UserRef /* sender */, SessionResult, bool /* it answers another */);
};

struct Notifications
{
    OPERATION(registerDevice,   HTTP_POST, "notifications/push/{0}/{1}/register",   Safe,  OnDeviceRegistrationSucceeded,   OnDeviceRegistrationFailed);
    OPERATION(unregisterDevice, HTTP_POST, "notifications/push/{0}/{1}/unregister", Safe,  OnDeviceUnregistrationSucceeded, OnDeviceUnregistrationFailed);
    OPERATION(poll,             HTTP_GET,  "notifications/{0}/{1}",                 Safe,  OnNotificationMsgsReceived,      OnNotificationReqFailed, List<VXNotificationMessage>);
    OPERATION(post,             HTTP_POST, "notifications/{0}/{1}/post",            Books, OnPostNotificationSuccess,       OnPostNotificationFailed);
};

struct Lobby
{
    OPERATION(search,       HTTP_GET, "lobby/{0}/{1}",        Safe, OnOppnsFound,       OnOppnSearchFailed,       List<std::shared_ptr<VXUser>>, List<VXFriend>);
    OPERATION(searchRandom, HTTP_GET, "lobby/{0}/{1}/random", Safe, OnRandomOppnsFound, OnRandomOppnSearchFailed, List<std::shared_ptr<VXUser>>);
};

struct Leagues
{
    OPERATION(running, HTTP_GET,  "leagues/{0}/{1}/running", Safe, OnRunningLeaguesRetrieved, OnRunningLeaguesRequestFailed,  List<VXLeague>);
    OPERATION(future,  HTTP_GET,  "leagues/{0}/{1}/future",  Safe, OnFutureLeaguesRetrieved,  OnFutureLeaguesRequestFailed,   List<VXLeague>);
    OPERATION(details, HTTP_GET,  "leagues/{0}",             Safe, OnLeagueDetailsRetrieved,  OnLeagueDetailsRetrievalFailed, const VXLeague&);
    OPERATION(join,    HTTP_POST, "leagues/{0}/join",        Safe, OnLeagueJoined,            OnLeagueJoinFailed,             const VXLeague&, const VXLeagueSegmentInfo* /* null: in none */);
};

struct Leaderboards
{
    OPERATION(global, HTTP_GET,  "leaderboards",                       Safe, OnGlobalLBRetrieved,            OnGlobalLBFailed,            const VXLeaderboard&);
    OPERATION(user,   HTTP_GET,  "leaderboards/user/{0}/{1}",          Safe, OnUserLBRetrieved,              OnUserLBFailed,              const LBEntry& /* the user's */, const VXLeaderboard& /* global */, const VXLeaderboard& /* friends */);
    OPERATION(entry,  HTTP_GET,  "leaderboards/user/{0}/{1}/{2}/entry",  Safe, OnUserLBEntryRetrieved,         OnUserLBEntryFailed,         const LBEntry&, int64_t /* total entries */, double /* total score */, Text /* leaderboard */);
    OPERATION(nearby, HTTP_GET,  "leaderboards/user/{0}/{1}/{2}/nearby", Safe, OnUserLBNearbyEntriesRetrieved, OnUserLBNearbyEntriesFailed, const LBEntry& /* the user's */, const VXLeaderboard& /* around the user */, const VXLeaderboard& /* the top */);
    OPERATION(clear,  HTTP_POST, "leaderboards/clear",                 Safe, OnClearLBSuccess,               OnClearLBFailed,             Text /* leaderboard */, ClearLBAction);
};

struct Invites
{
    OPERATION(send,  HTTP_POST, "invites/{0}/{1}/send",  Books, OnInviteUsersSuccess,     OnInviteUsersFailed,     const Json& /* newly invited */, const Json& /* already */, const Json& /* existing users */);
    OPERATION(track, HTTP_GET,  "invites/trackback/{0}", Safe,  OnInviteTrackbackSuccess, OnInviteTrackbackFailed, UserRef, Text /* tracking code */);
};

struct Inventory
{
    OPERATION(listGlobal,    HTTP_GET,  "inventory/list",                      Safe,  OnGlobalInventoryRetrieved,    OnGlobalInventoryListFailed,          VXInventory&, Text /* status filter */);
    OPERATION(itemDetails,   HTTP_GET,  "inventory/item/{0}",                  Safe,  OnGlobalItemDetailsRetrieved,  OnGlobalItemDetailsFailed,            const VXInventoryItem&);
    OPERATION(globalItems,   HTTP_POST, "inventory/items",                     Safe,  OnGlobalItemsRetrieved,        OnGlobalItemsFailed,                  List<VXInventoryItem>);
    OPERATION(makeItem,      HTTP_POST, "inventory/admin/item/new",            Books, OnGlobalItemMade,              OnGlobalItemMakingFailed);
    OPERATION(listOfUser,    HTTP_GET,  "inventory/user/{0}/{1}/list",         Safe,  OnUserInventoryRetrieved,      OnUserInventoryListFailed,            Shared<VXUserInventory>);
    OPERATION(acquire,       HTTP_POST, "inventory/user/{0}/{1}/{2}/acquire",  Books, OnUserInventoryItemAcquired,   OnUserInventoryItemAcquisitionFailed, Shared<VXUserInventory> /* null: another user's */, const VXUserInventoryItem&);
    OPERATION(release,       HTTP_POST, "inventory/user/{0}/{1}/{2}/release",  Books, OnUserInventoryItemReleased,   OnUserInventoryItemReleaseFailed,     Shared<VXUserInventory>, const VXUserInventoryItem&);
    OPERATION(credit,        HTTP_POST, "inventory/user/{0}/{1}/{2}/credit",   Books, OnUserInventoryItemCredited,   OnUserInventoryItemCreditFailed,      Shared<VXUserInventory>, const VXUserInventoryItem&);
    OPERATION(debit,         HTTP_POST, "inventory/user/{0}/{1}/{2}/debit",    Books, OnUserInventoryItemDebited,    OnUserInventoryItemDebitFailed,       Shared<VXUserInventory>, const VXUserInventoryItem&);
    OPERATION(transfer,      HTTP_POST, "inventory/user/{0}/{1}/{2}/transfer", Books, OnUserInventoryItemTransferred, OnUserInventoryItemTransferFailed,   const VXUserInventoryItem&, Text /* kind of target */, Text /* target */);
    OPERATION(updateItem,    HTTP_POST, "inventory/user/{0}/{1}/{2}",          Safe,  OnUserInventoryItemUpdated,    OnUserInventoryItemUpdateFailed,      const VXUserInventoryItem&);
    OPERATION(clear,         HTTP_POST, "inventory/user/{0}/{1}/clear",        Safe,  OnUserInventoryClearSuccess,   OnUserInventoryClearFailed,           Shared<VXUserInventory>, UserRef, Text /* item ids as sent */);
};

struct Gifts
{
    OPERATION(list,    HTTP_GET,  "gifts/{0}/{1}/list",          Safe,  OnListGiftsSuccess,      OnListGiftsFailed,      List<VXGiftRequest>);
    OPERATION(request, HTTP_POST, "gifts/{0}/{1}/request/new",   Books, OnNewGiftRequestSuccess, OnNewGiftRequestFailed, const VXGiftRequest&, const Json& /* extra information */);
    OPERATION(reply,   HTTP_POST, "gifts/{0}/{1}/request/reply", Books, OnGiftReplySuccess,      OnGiftReplyFailed,      const VXGiftRequest&, bool /* accepted */, List<VXGiftItem>, const Json& /* extra information */);
    OPERATION(send,    HTTP_POST, "gifts/{0}/{1}/send",          Books, OnSendGiftsSuccess,      OnSendGiftsFailed,      UserRef, const Json& /* "txn_id", "item" and "receiver" of each */, const Json& /* extra information */);
};

struct Chat
{
    OPERATION(join, HTTP_GET, "chat/user/{0}/{1}/join", Safe, OnChatJoinSuccess, OnChatJoinFailed, const ChatConnectionInfo&);
};

struct Achievements
{
    OPERATION(listAll,    HTTP_GET, "achievements",              Safe, OnAllAchievementsRetrieved,  OnAllAchievementsFailed,  List<Achievement>);
    OPERATION(listOfUser, HTTP_GET, "achievements/user/{0}/{1}", Safe, OnUserAchievementsRetrieved, OnUserAchievementsFailed, List<UserAchievement>);
};

struct ActivityFeed
{
    OPERATION(app,    HTTP_GET,  "activity",                Safe,  OnAppActivityFeedRetrieved,    OnAppActivityFeedFailed,             List<VXActivityRecord>);
    OPERATION(inbox,  HTTP_GET,  "activity/{0}/{1}/inbox",  Safe,  OnUserActivityInboxRetrieved,  OnUserActivityInboxRetrievalFailed,  List<VXActivityRecord>);
    OPERATION(outbox, HTTP_GET,  "activity/{0}/{1}/outbox", Safe,  OnUserActivityOutboxRetrieved, OnUserActivityOutboxRetrievalFailed, List<VXActivityRecord>);
    OPERATION(post,   HTTP_POST, "activity/{0}/{1}/post",   Books, OnActivityPostSucceeded,       OnActivityPostFailed);
};

/// Requests about groups. In their paths, {0} stands for the kind of group, which is always "clan" in this game, and
/// {1} for the group's id.
namespace Groups {

struct Wallet
{
    OPERATION(list,   HTTP_GET,  "wallet/groups/{0}/{1}",        Safe,  OnGroupWalletRetrieved, OnGroupWalletRetrievalFailed, VXGroupWallet&);
    OPERATION(debit,  HTTP_POST, "wallet/groups/{0}/{1}/debit",  Books, OnGroupWalletDebited,   OnGroupWalletDebitFailed,     VXGroupWallet&);
    OPERATION(credit, HTTP_POST, "wallet/groups/{0}/{1}/credit", Books, OnGroupWalletCredited,  OnGroupWalletCreditFailed,    VXGroupWallet&);
};

struct Storage
{
    OPERATION(fetch,     HTTP_GET,  "storage/groups/{0}/{1}/{2}",      Safe, OnGroupStateRetrieved,        OnGroupStateRetrievalFailed,    GroupRef, Text /* version */, const VXGroupState&);
    OPERATION(update,    HTTP_POST, "storage/groups/{0}/{1}/{2}",      Safe, OnGroupStateUpdated,          OnGroupStateUpdateFailed,       GroupRef, Text /* version */, const VXGroupState&);
    OPERATION(listKeys,  HTTP_GET,  "storage/groups/{0}/{1}/{2}/keys", Safe, OnGroupStateKeysRetrieved,    OnGroupStateKeyRetrievalFailed, GroupRef, Text /* version */, const std::optional<std::vector<std::string>>&);
    OPERATION(lockKey,   HTTP_POST, "storage/groups/{0}/{1}/lock",     Safe, OnGroupStateKeyLockSuccess,   OnGroupStateKeyLockFailed,      GroupRef, UserRef, Text /* key */, const Json& /* the lock's times */);
    OPERATION(unlockKey, HTTP_POST, "storage/groups/{0}/{1}/unlock",   Safe, OnGroupStateKeyUnlockSuccess, OnGroupStateKeyUnlockFailed,    GroupRef, UserRef, Text /* key */);
};

struct Scores
{
    OPERATION(update, HTTP_POST, "scores/groups/{0}/{1}/user/{2}/{3}/set", Books, OnGroupScoreUpdated,    OnGroupScoreUpdateFailed,  GroupRef, VXGroupProfileScores&);
    OPERATION(fetch,  HTTP_GET,  "scores/groups/{0}/{1}/user/{2}/{3}",     Safe,  OnGroupScoresRefreshed, OnGroupScoreRefreshFailed, VXGroupProfileScores&);
};

struct Lock
{
    OPERATION(lock,   HTTP_GET, "groups/{0}/{1}/user/{2}/{3}/lock",   Safe, OnGroupLockSuccess,   OnGroupLockFailed,   GroupRef, UserRef, const Json& /* the lock's times */);
    OPERATION(unlock, HTTP_GET, "groups/{0}/{1}/user/{2}/{3}/unlock", Safe, OnGroupUnlockSuccess, OnGroupUnlockFailed, GroupRef, UserRef);
};

struct Inventory
{
    OPERATION(list,       HTTP_GET,  "inventory/groups/{0}/{1}/user/{2}/{3}/list",     Safe,  OnGroupInventoryRetrieved,       OnGroupInventoryListFailed,         Shared<VXGroupInventory>);
    OPERATION(credit,     HTTP_POST, "inventory/groups/{0}/{1}/user/{2}/{3}/credit",   Books, OnGroupInventoryItemCredited,    OnGroupInventoryItemCreditFailed,   Shared<VXGroupInventory>, const VXGroupInventoryItem&);
    OPERATION(debit,      HTTP_POST, "inventory/groups/{0}/{1}/user/{2}/{3}/debit",    Books, OnGroupInventoryItemDebited,     OnGroupInventoryItemDebitFailed,    Shared<VXGroupInventory>, const VXGroupInventoryItem&);
    OPERATION(transfer,   HTTP_POST, "inventory/groups/{0}/{1}/user/{2}/{3}/transfer", Books, OnGroupInventoryItemTransferred, OnGroupInventoryItemTransferFailed, const VXGroupInventoryItem&, Text /* kind of target */, Text /* target */);
    OPERATION(updateItem, HTTP_POST, "inventory/groups/{0}/{1}/user/{2}/{3}/item/{4}", Safe,  OnGroupInventoryItemUpdated,     OnGroupInventoryItemUpdateFailed,   const VXGroupInventoryItem&);
};

struct Faction
{
    OPERATION(list,         HTTP_GET,  "groups/faction/list",                     Safe,  OnFactionListRetrieved,         OnFactionListFailed,         List<std::shared_ptr<VXFaction>>);
    OPERATION(details,      HTTP_GET,  "groups/faction/{0}",                      Safe,  OnFactionDetailsRetrieved,      OnFactionDetailsFailed,      FactionRef);
    OPERATION(join,         HTTP_POST, "groups/faction/{0}/user/{1}/{2}/join",    Safe,  OnFactionJoined,                OnFactionJoinFailed,         UserRef, FactionRef);
    OPERATION(leave,        HTTP_POST, "groups/faction/{0}/user/{1}/{2}/leave",   Safe,  OnFactionLeft,                  OnFactionLeaveFailed,        UserRef, FactionRef);
    OPERATION(postMsg,      HTTP_POST, "groups/faction/{0}/msg/post",             Books, OnFactionMsgPosted,             OnFactionMsgPostFailed,      UserRef, FactionRef);
    OPERATION(activities,   HTTP_GET,  "groups/faction/{0}/activities",           Safe,  OnFactionActivityFeedRetrieved, OnFactionActivityFeedFailed, FactionRef, List<VXActivityRecord>);
    OPERATION(postActivity, HTTP_POST, "groups/faction/{0}/activities",           Books, OnFactionActivityPosted,        OnFactionActivityPostFailed, UserRef, FactionRef);
};

/// Requests about clans. Their paths begin with the clan's id, or the user's mode and id.
struct Clan
{
    OPERATION(list,              HTTP_GET,  "groups/clan/list",                              Safe,  OnClanListRetrieved,               OnClanListFailed,                 List<std::shared_ptr<VXClan>>);
    OPERATION(create,            HTTP_POST, "groups/clan/user/{0}/{1}/new",                  Books, OnClanCreated,                     OnClanCreationFailed,             UserRef, ClanRef);
    OPERATION(details,           HTTP_GET,  "groups/clan/{0}",                               Safe,  OnClanDetailsRetrieved,            OnClanDetailsFailed,              ClanRef);
    OPERATION(join,              HTTP_POST, "groups/clan/{0}/user/{1}/{2}/join",             Safe,  OnClanJoined,                      OnClanJoinFailed,                 UserRef, ClanRef, Text /* id of the request to join; empty: the user has joined */, bool /* the user was a member before */);
    OPERATION(leave,             HTTP_POST, "groups/clan/{0}/user/{1}/{2}/leave",            Safe,  OnClanLeft,                        OnClanLeaveFailed,                UserRef, ClanRef);
    OPERATION(reset,             HTTP_POST, "groups/clan/force_reset_membership",            Safe,  OnClanReset,                       OnClanResetFailed,                UserRef, ClanRef);
    OPERATION(resetRolesCounts,  HTTP_POST, "groups/clan/roles/reset_counts",                Safe,  OnClanResetRolesCounts,            OnClanResetRolesCountsFailed,     ClanRef);
    OPERATION(members,           HTTP_GET,  "groups/clan/{0}/members",                       Safe,  OnClanMemberListRetrieved,         OnClanMemberListFailed,           ClanRef, Members);
    OPERATION(admins,            HTTP_GET,  "groups/clan/{0}/admins",                        Safe,  OnClanAdminListRetrieved,          OnClanAdminListFailed,            ClanRef, List<std::shared_ptr<VXUser>>);
    OPERATION(search,            HTTP_POST, "groups/clan/search",                            Safe,  OnClanSearchCompleted,             OnClanSearchFailed,               List<std::shared_ptr<VXClan>>, int64_t /* in all; -1: not told */);
    OPERATION(remove,            HTTP_POST, "groups/clan/{0}/delete",                        Safe,  OnClanDeleted,                     OnClanDeletionFailed,             UserRef, ClanRef, bool /* forced */);
    OPERATION(update,            HTTP_POST, "groups/clan/{0}",                               Safe,  OnClanUpdated,                     OnClanUpdateFailed,               UserRef, ClanRef);
    OPERATION(joinRequests,      HTTP_GET,  "groups/clan/{0}/membership/requests",           Safe,  OnClanMembershipRequestsRetrieved, OnClanMembershipReqListingFailed, ClanRef, List<VXClanMembershipRequest>);
    OPERATION(answerRequests,    HTTP_POST, "groups/clan/{0}/membership/requests",           Books, OnClanMembershipsUpdated,          OnClanMembershipUpdateFailed,     UserRef, ClanRef, List<VXClanMembershipRequest> /* that failed */);
    OPERATION(invite,            HTTP_POST, "groups/clan/{0}/invites",                       Books, OnClanInvitesSent,                 OnClanInvitesFailed,              UserRef, ClanRef);
    OPERATION(invites,           HTTP_GET,  "groups/clan/user/{0}/{1}/invites",              Safe,  OnClanInvitesRetrieved,            OnClanInviteListFailed,           UserRef, List<VXGroupInvite>);
    OPERATION(removeMember,      HTTP_POST, "groups/clan/{0}/user/{1}/{2}/remove",           Safe,  OnClanMemberRemoved,               OnClanMemberRemovalFailed,        ClanRef, UserRef /* admin */, UserRef /* who is out */);
    OPERATION(transferOwnership, HTTP_POST, "groups/clan/{0}/{1}/{2}/ownership/transfer",    Books, OnClanOwnershipTransferred,        OnClanOwnershipTransferFailed,    ClanRef, UserRef /* old owner */, UserRef /* new owner */);
    OPERATION(deleteAttrs,       HTTP_POST, "groups/clan/{0}/attribs/delete",                Safe,  OnClanAttrsDeleted,                OnClanAttrsDeletionFailed,        ClanRef);
    OPERATION(addAdmins,         HTTP_POST, "groups/clan/{0}/admins",                        Books, OnClanAdminsUpdated,               OnClanAdminsUpdateFailed,         UserRef, ClanRef, List<std::shared_ptr<VXUser>> /* all admins */);
    SHARED_OPERATION(removeAdmins, HTTP_POST, "groups/clan/{0}/admins",                      Books, OnClanAdminsUpdated,               OnClanAdminsUpdateFailed,         UserRef, ClanRef, List<std::shared_ptr<VXUser>>);
    OPERATION(promote,           HTTP_POST, "groups/clan/{0}/{1}/{2}/promote",               Books, OnClanPromotionSucceeded,          OnClanPromotionFailed,            ClanRef, UserRef, Text /* new role */);
    OPERATION(demote,            HTTP_POST, "groups/clan/{0}/{1}/{2}/demote",                Books, OnClanDemotionSucceeded,           OnClanDemotionFailed,             ClanRef, UserRef, Text /* new role */);
    OPERATION(permissions,       HTTP_GET,  "groups/clan/perms",                             Safe,  OnClanPermissionsRetrieved,        OnClanPermissionListFailed,       const Json& /* whether each is given, by its name */);
    OPERATION(configs,           HTTP_GET,  "groups/clan/configs",                           Safe,  OnClanConfigRetrieved,             OnClanConfigListFailed,           List<VXGroupConfig>);
    SHARED_OPERATION(config,       HTTP_GET,  "groups/clan/configs/{0}",                     Safe,  OnClanConfigRetrieved,             OnClanConfigListFailed,           List<VXGroupConfig>);
    OPERATION(roles,             HTTP_GET,  "groups/clan/roles",                             Safe,  OnClanRolesRetrieved,              OnClanRoleListFailed,             List<VXClanRole>);
    OPERATION(trail,             HTTP_POST, "groups/clan/user/{0}/{1}/history",              Safe,  OnClanTrailRetrieved,              OnClanTrailFailed,                List<VXGroupTrailRecord>);
    OPERATION(activities,        HTTP_GET,  "groups/clan/{0}/activities",                    Safe,  OnClanActivityFeedRetrieved,       OnClanActivityFeedFailed,         ClanRef, List<VXActivityRecord>);
    OPERATION(postActivity,      HTTP_POST, "groups/clan/{0}/activities",                    Books, OnClanActivityPosted,              OnClanActivityPostFailed,         UserRef, ClanRef);
    OPERATION(postMsg,           HTTP_POST, "groups/clan/{0}/msg/post",                      Books, OnClanMsgPosted,                   OnClanMsgPostFailed,              UserRef, ClanRef);
};

}

// clang-format on

}

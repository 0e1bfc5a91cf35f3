// The events of the game's backend. Events that answer a request pass the request's tag last.
#pragma once

#include "backend/async/QV_Enums.h"
#include "backend/client/BusyCount.h"
#include "backend/client/ReplyTag.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <vector>

class QV_ChatChannel;
class QV_Clan;
class QV_ClanActivities;
class QV_ClanInvites;
class QV_ClanJoinRequests;
class QV_ClanWallet;
class QV_Friends;
class QV_League;
class QV_LeagueGroup;
class QV_Leagues;
class QV_Player;
class QV_Sessions;
class QV_UserInventory;
struct QV_ClanActivity;
struct QV_ClanInvite;
struct QV_ClanJoinRequest;
struct QV_ClanLock;
struct QV_ClanProfileScores;
struct QV_FriendRequest;
struct QV_GameScore;
struct QV_GameScores;
struct QV_GiftRequest;
struct QV_Item;
struct QV_Login;
struct QV_ProfileScores;
struct QV_Session;
struct QV_User;
struct QV_Wallet;
struct VXException;

class QV_AsyncEvents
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
    using Tag = const ReplyTag&;
    using Failure = AnswerEvent<int /* code */, Text>;

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name
#define ANSWER(name, ...) [[clang::no_destroy]] static inline constinit AnswerEvent<__VA_ARGS__> name
#define EVENTS(succeeded, failed, ...)                                                                                 \
    ANSWER(succeeded, __VA_ARGS__);                                                                                    \
    [[clang::no_destroy]] static inline constinit Failure failed

    // --- All requests

    // At rest: a sign on the screen while the game waits for the backend
    static inline auto& OnStartIndicatorEvent = BusyCount::OnStarted;
    // At rest: a sign on the screen while the game waits for the backend
    static inline auto& OnStopIndicatorEvent = BusyCount::OnStopped;
    ANSWER(OnSuccessEvent);
    ANSWER(OnFailureEvent, const VXException&);
    ANSWER(OnNetworkSuccessEvent);
    [[clang::no_destroy]] static inline constinit Failure OnNetworkFailureEvent;
    [[clang::no_destroy]] static inline constinit Failure OnServerErrorEvent;
    ANSWER(OnUserLockedEvent, Text /* message */);
    ANSWER(OnServerUnderMaintenanceEvent, Text /* message */);

    // --- The server's time

    EVENTS(OnAsyncSuccessEvent, OnAsyncFailedEvent, int64_t /* its first time, in seconds since 1970 */);
    EVENTS(OnCurrentTimeSuccessEvent, OnCurrentTimeFailureEvent, int64_t /* seconds */, const DateTime&);
    EVENT(OnDateTimeChanged, double /* seconds that the device's clock was moved by while the game slept */);
    EVENT(OnDateTimeMismatched, int64_t /* seconds that the device's clock is ahead */);

    // --- Login and profile

    EVENTS(OnCreateLoginSuccessEvent, OnCreateLoginFailureEvent, const Player&);
    ANSWER(OnLoginSuccessEvent, const Player&);
    ANSWER(OnLoginFailureEvent, int /* code */, Text, const Json& /* extra data */);
    EVENTS(OnGetProfileSuccessEvent, OnGetProfileFailureEvent, const User&);
    EVENTS(OnUpdateProfileSuccessEvent, OnUpdateProfileFailureEvent, const Player&);
    EVENTS(OnUpdateGameDataSuccessEvent, OnUpdateGameDataFailureEvent, const Player&);
    EVENTS(OnDeleteProfileAttributesSuccessEvent, OnDeleteProfileAttributesFailureEvent, const Player&);
    EVENTS(OnLinkAccountSuccessEvent, OnLinkAccountFailureEvent, QV_Login_Type);
    EVENTS(OnDeLinkSocialAccountSuccessEvent, OnDeLinkSocialAccountFailureEvent);
    EVENTS(OnUpdateDeviceIDSuccessEvent, OnUpdateDeviceIDFailureEvent);
    EVENTS(OnUpdateUserNameSuccessEvent, OnUpdateUserNameFailureEvent, Text /* new name */, Text /* old */,
           bool /* from a guest */);
    EVENTS(OnSearchProfilesSuccessEvent, OnSearchProfilesFailureEvent, List<QV_Login>);
    EVENTS(OnSearchUsersSuccessEvent, OnSearchUsersFailureEvent, List<User>);
    EVENTS(OnSetFacebookTokenSuccessEvent, OnSetFacebookTokenFailureEvent);
    EVENTS(OnUpdateDisplayNameSuccessEvent, OnUpdateDisplayNameFailureEvent);
    EVENTS(OnRegisterDeviceTokenSuccessEvent, OnRegisterDeviceTokenFailureEvent);
    EVENTS(OnUnRegisterDeviceTokenSuccessEvent, OnUnRegisterDeviceTokenFailureEvent);
    EVENTS(OnPostNotificationSuccessEvent, OnPostNotificationFailureEvent);
    // raised once after each login, when the player's first notifications have arrived
    EVENT(OnNotificationPollCalledOnce);

    // --- Saved data and goods

    ANSWER(OnUserSaveDataModified, bool /* by another device */);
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
    ANSWER(OnUserInventoryUpdated, const QV_UserInventory&);

    // --- Scores and leagues

    // Events about scores. Rewards of leagues have none, since the game itself pays them.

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
    ANSWER(OnLeaguesStartedEvent, const QV_Leagues&, List<League>);
    ANSWER(OnLeaguesCompletedEvent, const QV_Leagues&, List<League>);
    ANSWER(OnLeaguesUpcomingEvent, const QV_Leagues&, List<League>);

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

    ANSWER(OnCreateClanSuccessEvent, const Clan&);
    ANSWER(OnCreateClanFailureEvent, int /* code */, Text, const Json& /* extra data */);
    EVENTS(OnClanInfoSuccessEvent, OnClanInfoFailureEvent, const Clan&);
    ANSWER(OnClanUpdateSuccessEvent, const Clan&);
    ANSWER(OnClanUpdateFailureEvent, int /* code */, Text, const Json& /* extra data */);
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
    ANSWER(OnPlayerJoinedClanEvent, Text /* name */, Text /* id */);
    ANSWER(OnPlayerLeftClanEvent, Text /* name */, Text /* id */);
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
    ANSWER(OnAcquireClanLockSuccessEvent, const QV_ClanLock*, Text /* key; empty: of the whole clan */);
    ANSWER(OnAcquireClanLockFailureEvent, const QV_ClanLock* /* its holder */, int, Text);
    EVENTS(OnReleaseClanLockSuccessEvent, OnReleaseClanLockFailureEvent, Text /* key */);
    EVENT(OnClanLockExpired);
    EVENTS(OnUpdateClanProfileScoresSuccessEvent, OnUpdateClanProfileScoresFailureEvent, const QV_ClanProfileScores&);
    EVENTS(OnGetClanProfileScoresSuccessEvent, OnGetClanProfileScoresFailureEvent, const QV_ClanProfileScores&);
    EVENTS(OnGetClanWalletSuccessEvent, OnGetClanWalletFailureEvent, const QV_ClanWallet&);
    EVENTS(OnClanWalletCreditSuccessEvent, OnClanWalletCreditFailureEvent, const QV_ClanWallet&);
    EVENTS(OnClanWalletDebitSuccessEvent, OnClanWalletDebitFailureEvent, const QV_ClanWallet&);
    ANSWER(OnClanWalletUpdatedEvent, const QV_ClanWallet&);
    EVENT(OnClanJoinedLeagueGroup, const League&);
    ANSWER(OnClanActivitiesReceived, const QV_ClanActivities&, List<Activity> /* new */);
    EVENT(OnClanMissedDonationNotification, List<Activity>);
    EVENT(OnClanDonationRequestReceived, const QV_ClanActivity&, const User&, int64_t /* amount */, Text /* kind */);
    EVENT(OnClanDonationReceived, const QV_ClanActivity&, const User&, int64_t /* amount */, Text /* kind */);

    // --- Chat

    EVENTS(OnJoinChatServerSuccessEvent, OnJoinChatServerFailureEvent, List<ChatChannel>);
    ANSWER(OnJoinChatChannelSuccessEvent, const ChatChannel&);
    EVENT(OnChatMessageReceivedEvent, const ChatChannel& /* where there are new lines, also the player's own */);
    EVENTS(OnChatMessageSentSuccessEvent, OnChatMessageSentFailureEvent, const ChatChannel&, Text /* whose */,
           Text /* message */);
    EVENT(OnChatChannelsRefreshedEvent, List<ChatChannel> /* where somebody came, went or fell silent */);
    EVENT(OnChatUserOnlineStatus, Text /* who was asked for */, bool /* is there */);
    EVENT(OnChatServerDisconnected);
    EVENT(OnChatConnectionError, int /* code */, Text);
    // the chat server accepts none of the player's names, so the player can't chat
    EVENT(OnChatUserNickArbitrary);
    EVENT(OnChatMultipleConnectionFound); // another device of the same player is in the chat
    ANSWER(OnRefreshLeagueLeaderboard, const League&);
    // another player's game has sent a message that isn't shown in the chat
    ANSWER(OnChatCustomDataRefreshEvent, Text /* data */);

#undef EVENTS
#undef ANSWER
#undef EVENT
};

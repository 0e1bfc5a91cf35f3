// Everything that the game does for the player's alliance apart from its screens: sends the player's requests to the
// servers, looks for news, takes in what other members did, and tells the player of it. Screens learn the results by
// events:
//
//     untilDestroyed.Add(AllianceManager::OnJoinedClan, this, &PanelMenuAlliance::ShowHome);
//     AllianceManager::Instance()->Promote(member);
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "online/AsyncAlliance.h"
#include "online/KeptRequests.h"
#include "player/Donations.h"
#include "player/PlayerWallet.h"
#include "social/alliance/AllianceLists.h"
#include "social/alliance/AllianceWallet.h"
#include "social/alliance/ClanActionLock.h"
#include "social/alliance/ClanRulesData.h"
#include "social/alliance/EventPhases.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class QV_AsyncMultiplayer;
class QV_Clan;
class QV_ClanActivities;
class QV_ClanJoinRequests;
struct QV_ClanActivity;
struct QV_ClanJoinRequest;
struct QV_User;

class AllianceManager : public Component
{
public:
    using Text = const std::string&;
    using Clan = std::shared_ptr<QV_Clan>;
    using User = std::shared_ptr<const QV_User>;
    using Activities = std::vector<std::shared_ptr<QV_ClanActivity>>;
    using API = AsyncAlliance::AllianceAPIs;

    /// Returns the running game's manager; null without a game.
    static AllianceManager* Instance() { return m_instance.Get(); }
    /// Returns the player's alliance; null if there is none.
    static Clan MyClan();
    /// Returns the member's current record, since their name or role may have changed.
    static User CurrentRecordOf(const User& user);

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name

    // --- Results of the player's requests, raised once the overlay is gone

    struct Success
    {
        API api = API::None;
        std::string about = {};  // name of the member or the alliance that the event is about
        bool isRejected = false; // for answers to requests to join: the request was rejected
        bool isMine = false;     // whether the event is about the player, not about another member
    };
    struct Failure
    {
        API api = API::None;
        int code = 0;
        std::string message = {}; // the servers' name of the error, such as "E_GROUP_MEMBERSHIP_FULL"
        Json extra = {};
        // whether the player has already been told of the failure, so that no other message is needed
        bool isTold = false;
    };
    EVENT(OnSucceeded, const Success&);
    EVENT(OnFailed, const Failure&);

    // --- Changes to the player's alliance

    EVENT(OnJoinedClan, const Clan&);
    EVENT(OnCreatedClan, const Clan&);
    EVENT(OnAllianceLeave);              // the player is no longer in the alliance, for any reason
    EVENT(OnClanRefreshed, const Clan&); // members, roles or the alliance's description have changed
    EVENT(OnClanActivity, const QV_ClanActivities&, const Activities& /* new */);
    EVENT(OnJoinRequests, const QV_ClanJoinRequests&);
    EVENT(OnShowNews); // the player has pressed a notification about the alliance

    // --- Answers to queries

    EVENT(OnUpdateJoinStateEvent, bool /* the player may ask to join again */);
    EVENT(OnUpdateReceiveInvitesToggleEvent);

#undef EVENT

    static inline bool AllianceChatNotify = true; // whether a sound tells the player of new lines in the chat
    static inline bool isChatShown = false; // whether the chat is on the screen, so that new lines need no notification

    int64_t lastInviteTime = 0; // when the newest invitation that this game knows was sent, in seconds since 1970
    AllianceLists lists;
    AllianceWallet wallet;
    std::string inviteID; // id of the invitation that the player accepts

    const ClanRulesData& ClanRules();
    const Donations& DonationData();

    // --- The player's requests. Each shows an overlay until it is answered or has timed out. Actions on a member that
    // two leaders might do at once wait for a lock

    // the alliance's properties, by the names that the servers use
    using Attributes = OrderedMap<std::string, std::string>;
    /// Founds an alliance for the price in the rules. If that fails, the player gets the price back.
    void Create(const Attributes& attributes);
    void EditDescription(const Attributes& attributes);
    /// Joins the alliance, or asks to join if it is closed. `inviteID` names the invitation that the player accepts, if
    /// any.
    void Join(const Clan& clan, Text inviteID = {});
    void Leave();
    void Dissolve();
    void Invite(const User& user);
    void AnswerJoinRequest(const QV_ClanJoinRequest& request, bool accept);
    void Promote(const User& member);
    void Demote(const User& member);
    void Kick(const User& member);
    void TransferOwnership(const User& member);

    /// Sends a gift to a member. The player pays for it.
    void SendGift(const User& member, const RewardItem& item, const Currency& price);
    /// Adds an amount of one currency to the alliance's treasury. The price that the player pays may be in other
    /// currencies.
    void Donate(eCurrency currency, int amount, const AllianceWallet::Price& price);
    /// Whether the player has sent as many gifts as are allowed in a day.
    bool IsGiftLimitReached();

    /// Whether other players may invite this one.
    bool ReceiveInvites() const { return receiveInvites; }
    void SetReceiveInvites(bool receives);
    /// Returns the seconds until the player may turn invitations on or off again.
    int64_t ReceiveInviteToggleRemainingTime() const;

    /// Returns the text that is stored in the save under "AllianceData".
    std::string Pack() const;
    void Load(const std::string& text);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline auto& m_instance = *new Ref<AllianceManager>;

    // From here on: the player's requests to the servers.
    using Tag = const ReplyTag&;
    using Send = std::function<void(QV_AsyncMultiplayer& backend, Tag tag)>;
    /// Sends a request to the servers. After a success, `then` runs; if there is no `then`, the player is told of the
    /// success.
    void SendRequest(API api, Text about, const Send& send, std::function<void()> then = {});
    /// Sends a request like Ask, but first takes a lock and holds it until the servers have answered, so that two
    /// leaders can't change the same member at once.
    void SendLockedRequest(RestrictedClanAction action, API api, const User& member, const Send& send,
                           std::function<void()> then = {});
    /// Sends the request; returns false if there is nothing left to change.
    using Change = std::function<bool(QV_AsyncMultiplayer& backend, const QV_User& member, Tag tag)>;
    /// Changes a member while holding a lock, so that nobody else can change the same member. `change` gets the
    /// member's current record, which may be newer than the screen's.
    void ChangeMember(RestrictedClanAction action, API api, const User& member, const Change& change,
                      std::function<void()> then = {});
    void ChangeRole(const User& member, ClanRole role, bool isPromotion);
    void Pay(KeptRequest request, API api, Text about);
    void OnPaid(const KeptRequest& request, const KeptRequests::Answer& answer);
    void ReleaseActionLock();
    void RunAfterEvents(std::function<void()> then);
    void OnRefused(Failure why);

    // Connects the functions that react to news about other members.
    void ListenToNews();
    void FinishJoining();
    void OnActivities(const QV_ClanActivities& all, const Activities& recent);

    // Regular requests that ask the servers for news.
    void Poll();
    bool IsDue(double& next, int ClanRulesData::* seconds);
    void RefreshScores();
    int InviteCount() const;
    void SendInviteCount(Tag tag);
    void RestoreReceiveInvites(bool before);
    void CorrectInviteCount();

    EventPhases m_phases;
    // callbacks that wait for the answers to requests for which the player pays, such as the founding of an alliance
    std::map<KeptRequest::Kind, std::function<void(const KeptRequests::Answer&)>> m_paid;
    ClanActionLock m_actionLock;
    bool receiveInvites = true;
    int64_t timeRefreshInviteReceive = 0; // when the player may turn invitations on or off again, in seconds since 1970
    // When the game asks for each kind of news again, in real seconds since the start.
    double timeRefreshInventory = 0.0, timeRefreshJoin = 0.0, timeRefreshInvite = 0.0;
    double prevUpdateTime = 0.0;
    HeldClanLock m_scoresLock;
    std::optional<ClanRulesData> m_rules;
    std::optional<Donations> m_donations;
    Connections m_listening;
};

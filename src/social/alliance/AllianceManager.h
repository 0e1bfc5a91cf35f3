// All that the game does for the player's alliance below its screens: it asks the servers for what he wants, looks for
// news, takes in what others did, and tells him of it. Screens hear by these events what came of everything:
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

    /// Of the game that runs; null without one.
    static AllianceManager* Instance() { return m_instance.Get(); }
    /// Null while the player is in none.
    static Clan MyClan();
    /// A member as he is by now: he may have another name or role since.
    static User Now(const User& user);

#define EVENT(name, ...) [[clang::no_destroy]] static inline constinit Event<__VA_ARGS__> name

    // --- What came of what he did, once its overlay is gone

    struct Success
    {
        API api = API::None;
        std::string about = {};  // a member or an alliance, by name
        bool isRejected = false; // who wanted to join
        bool isMine = false;     // it was done to the player
    };
    struct Failure
    {
        API api = API::None;
        int code = 0;
        std::string message = {}; // "E_GROUP_MEMBERSHIP_FULL": by which the servers name their errors
        Json extra = {};
        bool isTold = false; // he reads of it already, since the servers or the way there failed
    };
    EVENT(OnSucceeded, const Success&);
    EVENT(OnFailed, const Failure&);

    // --- What has become of the player's alliance

    EVENT(OnJoinedClan, const Clan&);
    EVENT(OnCreatedClan, const Clan&);
    EVENT(OnAllianceLeave);              // for whatever reason
    EVENT(OnClanRefreshed, const Clan&); // its members, their roles, or what it says of itself
    EVENT(OnClanActivity, const QV_ClanActivities&, const Activities& /* new */);
    EVENT(OnJoinRequests, const QV_ClanJoinRequests&);
    EVENT(OnShowNews); // the player has pressed some of it

    // --- What somebody wanted to know

    EVENT(OnUpdateJoinStateEvent, bool /* he may ask to join again */);
    EVENT(OnUpdateReceiveInvitesToggleEvent);

#undef EVENT

    static inline bool AllianceChatNotify = true; // a sound tells of new lines
    static inline bool isChatShown = false;       // the player reads it: what is new there needs no notice

    int64_t lastInviteTime = 0; // when the newest one that he knows was sent, in seconds since 1970
    AllianceLists lists;
    AllianceWallet wallet;
    std::string inviteID; // of the invitation that he accepts

    const ClanRulesData& ClanRules();
    const Donations& DonationData();

    // --- What he does. Each shows its overlay until an answer has come, or none for too long. Whatever two leaders
    // might do to one member at once waits until he holds the lock for it

    using Attributes = OrderedMap<std::string, std::string>; // by the servers' names for them
    /// For the price in the rules, which he has again where it fails.
    void Create(const Attributes& attributes);
    void Edit(const Attributes& attributes);
    /// With the invitation that he accepts, if any.
    void Join(const Clan& clan, Text inviteID = {});
    void Leave();
    void Dissolve();
    void Invite(const User& user);
    void AnswerJoinRequest(const QV_ClanJoinRequest& request, bool accept);
    void Promote(const User& member);
    void Demote(const User& member);
    void Kick(const User& member);
    void TransferOwnership(const User& member);

    /// Sends a member one such item, for that price.
    void SendGift(const User& member, const RewardItem& item, const Currency& price);
    /// Into the alliance's treasury, that much of one currency. What he pays for it may be of others.
    void Donate(eCurrency currency, int amount, const AllianceWallet::Price& price);
    /// As many gifts as a day allows are gone.
    bool IsGiftLimitReached();

    /// Whether others may invite him.
    bool ReceiveInvites() const { return receiveInvites; }
    void SetReceiveInvites(bool receives);
    /// The seconds until the player may change that again.
    int64_t ReceiveInviteToggleRemainingTime() const;

    /// The save's "AllianceData".
    std::string Pack() const;
    void Load(const std::string& text);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline auto& m_instance = *new Ref<AllianceManager>;

    // What he does.
    using Tag = const ReplyTag&;
    using Send = std::function<void(QV_AsyncMultiplayer& backend, Tag tag)>;
    /// Then he goes on; without a function he reads that it worked.
    void Ask(API api, Text about, const Send& send, std::function<void()> then = {});
    /// The same for what may not happen to a member twice at once.
    void AskLocked(RestrictedClanAction action, API api, const User& member, const Send& send,
                   std::function<void()> then = {});
    /// False where there is nothing to change any more.
    using Change = std::function<bool(QV_AsyncMultiplayer& backend, const QV_User& member, Tag tag)>;
    /// The same for a member as he is once nobody else may change him: the screen may have known him before.
    void ChangeMember(RestrictedClanAction action, API api, const User& member, const Change& change,
                      std::function<void()> then = {});
    void ChangeRole(const User& member, ClanRole role, bool isPromotion);
    void Pay(KeptRequest request, API api, Text about);
    void OnPaid(const KeptRequest& request, const KeptRequests::Answer& answer);
    void LetOthersAct();
    void OnAnswered(std::function<void()> then);
    void OnRefused(Failure why);

    // What others do.
    void ListenToNews();
    void GoIn();
    void OnActivities(const QV_ClanActivities& all, const Activities& recent);

    // What the game looks for by itself.
    void Poll();
    bool IsDue(double& next, int ClanRulesData::* seconds);
    void RefreshScores();
    int InviteCount() const;
    void TellInviteCount(Tag tag);
    void TakeInvitesBack(bool before);
    void CorrectInviteCount();

    EventPhases m_phases;
    std::map<KeptRequest::Kind, std::function<void(const KeptRequests::Answer&)>> m_paid; // that he waits for
    ClanActionLock m_actionLock;
    bool receiveInvites = true;
    int64_t timeRefreshInviteReceive = 0; // in seconds since 1970
    // In real seconds since the start.
    double timeRefreshInventory = 0.0, timeRefreshJoin = 0.0, timeRefreshInvite = 0.0;
    double prevUpdateTime = 0.0;
    HeldClanLock m_scoresLock;
    std::optional<ClanRulesData> m_rules;
    std::optional<Donations> m_donations;
    Connections m_listening;
};

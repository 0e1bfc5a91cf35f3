// The player's requests about an alliance: joining, leaving, gifts, and managing members.
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXException.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "game/GameManager.h"
#include "online/Question.h"
#include "player/profile/PlayerProfileData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Happening.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

// The time in seconds after which a count of gifts lapses, compared with differences of
// GameManager::TimeInSeconds().
static constexpr int64_t day = 86'400;

static std::string NameOf(const AllianceManager::User& user)
{
    return user->name.empty() ? user->userName : user->name;
}

/// The seconds that the player must wait before trying again, in the servers' form.
static Json Waiting(int64_t seconds) { return Json::Members{{"remaining_time", std::to_string(seconds)}}; }

/// Returns how many gifts the player has sent without a pause of a day.
static int GiftsSentLately()
{
    // The count lapses as a whole, and each delivered gift restarts the day. After gifts at 10:00
    // and 20:00 the result is 2 until 20:00 on the next day, then 0, although the first gift is
    // more than a day old by then.
    const GameManager& game = *GameManager::m_instance;
    const int64_t last = PastMoment(game.SavedTimeForLastGiftSent).IfKnown();
    return GameManager::TimeInSeconds() - last < day ? game.GiftsSentToday : 0;
}

// --- Sending requests and handling answers

void AllianceManager::SendRequest(API api, Text about, const Send& send, std::function<void()> then)
{
    // Without a backend there is no one to ask, so the request fails at once and neither `send`
    // nor `then` runs.
    if (!Backend::IsInitialized()) return OnFailed({.api = api, .message = "E_NOT_LOGGED_IN"});
    // A caller that passes no `then` gets the plain report of success. A caller that passes one
    // must call OnSucceeded itself if the player should hear of it.
    if (!then) then = [told = Success{api, about}] { OnSucceeded(told); };
    // The handlers below share this object. It starts as NO_ANSWER, and `refuse` or `unplug`
    // replaces it when a reason arrives, so `end` reports the best reason known by then.
    const auto failure = std::make_shared<Failure>(Failure{.api = api, .message = "NO_ANSWER"});
    const auto refuse = [failure](const VXException& why) {
        // Such an exception carries no answer of the servers, so NO_ANSWER stays in place.
        if (why.IsUnanswered()) return;
        *failure = {failure->api, why.err_code, why.err_str, why.extra_data, why.err_msg == "E_NO_NETWORK"};
    };
    const auto unplug = [failure](int code, Text message) { *failure = {failure->api, code, message, {}, true}; };
    // Success and failure both pass through here, and both paths release the action lock:
    // RunAfterEvents before it posts `then`, OnRefused before it reports the failure.
    const auto end = PanelConnecting::WithOverlay(
        Bind(this, [this, then, failure](bool isDone) { isDone ? RunAfterEvents(then) : OnRefused(*failure); }));
    send(*Backend::Instance(), ReplyTag(EnumText(api))
                                   .Either(
                                       Backend::OnSuccessEvent, [end] { end(true); }, [end] { end(false); })
                                   .When(Backend::OnFailureEvent, refuse)
                                   .When(Backend::OnNetworkFailureEvent, unplug));
}

void AllianceManager::SendLockedRequest(RestrictedClanAction action, API api, const User& member, const Send& send,
                                        std::function<void()> then)
{
    // The lock comes first and the request is sent from its callback, so `send` may run much later
    // than this call and should look up again whatever can change. If the lock is denied,
    // ClanActionLock has shown its own message, hence `isTold`.
    m_actionLock.AcquireActionLock(
        action, [=, this] { SendRequest(api, NameOf(member), send, then); },
        [api] { OnFailed({.api = api, .isTold = true}); });
}

void AllianceManager::ReleaseActionLock()
{
    // Requests that took no lock end here, too. Without this check, such a request could drop a
    // lock that another action has asked for and is still waiting to get.
    if (m_actionLock.IsActionLockAcquired()) m_actionLock.ReleaseActionLock();
}

/// Runs `then` a little later, after the events that report the request's changes.
void AllianceManager::RunAfterEvents(std::function<void()> then)
{
    // The servers have answered, so the lock is given up now and isn't held until `then` gets its
    // turn.
    ReleaseActionLock();
    MainThread::Post(Ref<Component>(this), std::move(then));
}

// The common end of refused requests, both from SendRequest and from Pay. `why` is a copy, because
// `isTold` may be changed before it is passed on.
void AllianceManager::OnRefused(Failure why)
{
    ReleaseActionLock();
    if (why.api == API::JoinRequest) OnUpdateJoinStateEvent(true);
    // Join stored this invitation before it sent the request. It is noted as invalid here.
    if (why.message == "E_GROUP_CLAN_INVITE_EXPIRED" && !inviteID.empty()) lists.AddInvalidInvite(inviteID);
    // the servers refuse because the player's role has changed, which the new list of members will show
    const bool isDenied = why.message == "E_GROUP_CLAN_PERMISSION_DENIED";
    // the alliance no longer exists, or the player has left it without this game knowing; the profile tells which
    // alliance the player is in
    const bool isElsewhere = why.message == "E_GROUP_NOT_FOUND" || why.message == "E_GROUP_CLAN_MEMBERSHIP_INVALID" ||
                             (isDenied && !MyClan());
    // A denial while MyClan() is still set only loads the members again. A denial without an
    // alliance counts as `isElsewhere` and loads the profile instead. Neither request is waited
    // for; the failure is reported below at once.
    if (isElsewhere && Backend::IsInitialized())
        Backend::Instance()->GetProfile({}, {});
    else if (isDenied && Backend::IsInitialized())
        Backend::Instance()->clans.GetClanMembers(true, {});
    // A gift fails because its receiver has left, and a request to join because the alliance takes no new members. The
    // player must hear of both.
    const bool isOfOthers = why.api == API::SendItem || why.api == API::JoinRequest;
    // `|=` keeps a flag that was already set. A denied promotion is marked as told, because the
    // new list explains it, while a denied gift keeps the flag as it was and can be shown.
    why.isTold |= isDenied && !isOfOthers;
    OnFailed(why);
}

// --- Paid requests

void AllianceManager::Pay(KeptRequest request, API api, Text about)
{
    // Not called in this method: it is stored in `m_paid` until OnPaid receives the answer to the
    // request.
    const auto end = [this, told = Success{api, about}](const KeptRequests::Answer& answer) {
        using enum KeptRequests::Outcome;
        if (answer.outcome == Done) return RunAfterEvents([told] { OnSucceeded(told); });
        // An unknown outcome sets the same flag as a lost network in SendRequest, since in both
        // cases no refusal was received.
        OnRefused({told.api, answer.code, answer.message, answer.extra, answer.outcome == Unknown});
    };
    const auto wait = [this, kind = request.kind, api, end](bool isPaid) {
        // Nothing was paid, so no answer will follow and no callback is stored.
        if (!isPaid) return OnFailed({.api = api, .message = "NOT_PAID", .isTold = true});
        // There is one callback for each kind of request, so a later request of the same kind
        // replaces the one that is waiting.
        m_paid.insert_or_assign(kind, PanelConnecting::WithOverlay(end));
    };
    KeptRequests::Send(std::move(request), Bind(this, wait));
}

// Handles the answer to a paid request, even if the request was made before a restart. What must
// happen in both cases, such as counting gifts, therefore belongs here and not in the callback
// that Pay stores.
void AllianceManager::OnPaid(const KeptRequest& request, const KeptRequests::Answer& answer)
{
    using enum KeptRequests::Outcome;
    // the callback that waits for the answer; empty if the player made the request before the game was last started
    const auto waits = m_paid.extract(request.kind);
    if (answer.outcome != Done) {
        if (waits) waits.mapped()(answer);
        // the player was told that the request would be carried out later, so they must hear that it wasn't
        else if (answer.outcome == Refused && !request.price.empty())
            PanelNotification::AddMessage("", Texts::Get("k_PAID_BACK_TITLE"), Texts::Get("k_PAID_BACK"), 3.0f);
        return;
    }
    // Donations have no branch here: AllianceWallet listens to KeptRequests itself and counts them
    // for its statistics.
    if (request.kind == KeptRequest::Kind::CreateClan) {
        FinishJoining();
        const ClanRulesData& rules = ClanRules();
        Reports::Record("Alliance_Create", {{"currency", rules.costType}, {"price", rules.cost}});
        OnCreatedClan(MyClan());
    } else if (request.kind == KeptRequest::Kind::Gift) {
        GameManager& game = *GameManager::m_instance;
        ++GameManager::Manager<PlayerProfileData>()->AllianceGiftsGiven;
        // The count must be read before the time is set in the next line. After 3 gifts two days
        // ago GiftsSentLately() gives 0 and the new count is 1; with the time set first, the old 3
        // would seem recent and the count would become 4.
        game.GiftsSentToday = GiftsSentLately() + 1;
        game.SavedTimeForLastGiftSent = GameManager::TimeInSeconds();
        PlayerSaveData::MarkDirty(eSave::ALLIANCE | eSave::GIFT);
        Happening::OnDone({.type = eQuestTaskTypes::GIFT_ITEM});
        // SendGift stored the receiver's `userName` under this key. It is read from the request,
        // because the member object from the screen is gone after a restart.
        const std::string& receiver = request.what.at("to");
        if (const auto& chat = Backend::Instance()->chatHandler)
            // lets the receiver see the gift at once
            chat->SendUserCustomRefresh(receiver, receiver, QV_ChatHandler::GiftTag);
    }
    // Runs last, so that the player is told after the counts and the alliance are up to date.
    if (waits) waits.mapped()(answer);
}

void AllianceManager::Create(const Attributes& attributes)
{
    using enum KeptRequest::Kind;
    // `isTold` is set if a callback from this run of the game still waits, since the player will
    // then hear the result from it. For a request kept from an earlier run there is none, so the
    // failure is shown.
    if (KeptRequests::IsWaiting(CreateClan)) // only one alliance can be founded at a time
        return OnFailed({.api = API::Create, .message = "E_STILL_ASKED", .isTold = m_paid.contains(CreateClan)});
    const ClanRulesData& rules = ClanRules();
    Attributes what = attributes;
    // Both limits come from the rules and replace any values that the caller put into the
    // attributes.
    what["max_member_count"] = std::to_string(rules.createRules.clanMaxMembers);
    what["min_member_count"] = std::to_string(rules.createRules.clanMinMembers);
    Pay({.kind = KeptRequest::Kind::CreateClan, .price = {{rules.costType, rules.cost}}, .what = what}, API::Create,
        what["name"]);
}

bool AllianceManager::IsGiftLimitReached()
{
    // A negative maximum means no limit, while 0 forbids all gifts. With a maximum of 5, the fifth
    // gift can still be sent and the sixth is refused.
    const int most = DonationData().DonorConfig_.MaxGifts;
    return most >= 0 && GiftsSentLately() >= most;
}

void AllianceManager::SendGift(const User& member, const RewardItem& item, const Currency& price)
{
    const std::string name = ::Text::Format("{0}`{1}`{2}", item.m_ItemCategory, item.m_subType1, item.m_subType2);
    // The created item isn't used; creating it shows whether the item list knows the name. This is
    // checked before paying, so an unknown item costs nothing.
    const bool isKnown = Backend::IsInitialized() && Backend::Instance()->globalInv->CreateItem(name, 1);
    if (!isKnown) return OnFailed({.api = API::SendItem, .message = "E_NO_ITEM"});
    if (IsGiftLimitReached()) {
        // The moment when the count lapses. If the last gift was sent 20 hours ago, 86,400 -
        // 72,000 leaves 14,400 seconds to wait.
        const int64_t again = GameManager::m_instance->SavedTimeForLastGiftSent + day;
        return OnFailed({.api = API::SendItem,
                         .message = "E_GIFT_QUOTA_EXCEEDED",
                         .extra = Waiting(again - GameManager::TimeInSeconds())});
    }
    const std::string quantity = std::to_string(ClanRules().oneClickdonatecount);
    // These texts are all that is kept of the gift until the answer comes. OnPaid reads `to` from
    // them, so the key must stay the same in both places.
    Pay({.kind = KeptRequest::Kind::Gift,
         .price = {{price.Type, static_cast<int>(price.Amount)}},
         .what = {{"item", name}, {"quantity", quantity}, {"to", member->userName}}},
        API::SendItem, NameOf(member));
    Reports::Record("Alliance_Member_Gift",
                    {{"item", item},
                     {"count", quantity},
                     {"level", member->profileScores ? std::to_string(member->profileScores->level) : ""},
                     {"currency", price.Type},
                     {"price", static_cast<int>(price.Amount)}});
}

void AllianceManager::Donate(eCurrency currency, int amount, const AllianceWallet::Price& price)
{
    const auto clan = MyClan();
    // The space left in the treasury. With a limit of 10,000 and a balance of 9,500 there is room
    // for 500, so 500 is accepted and 501 refused. The balance is the last known one and may be a
    // little old.
    const int64_t room = AllianceWallet::GetCurrencyLimit(currency) - AllianceWallet::Balance(currency);
    if (!clan || amount < 1 || amount > room) return OnFailed({.api = API::Donate, .message = "E_TREASURY_FULL"});
    // `price` is what the player pays and the amount is what the treasury gets. For 500 Cash the
    // texts hold the alliance's id under `clan` and "500" under "currency_2", which is how
    // AllianceWallet finds them when the donation is done.
    Pay({.kind = KeptRequest::Kind::Donation,
         .price = price,
         .what = {{"clan", clan->id}, {AllianceWallet::GetCurrencyString(currency), std::to_string(amount)}}},
        API::Donate, clan->name);
}

// --- Joining and leaving

void AllianceManager::Join(const Clan& clan, Text invite)
{
    // Set before sending, because OnRefused needs it if the invitation turns out to have expired.
    // Joining without an invitation empties it, so an earlier invitation can't be blamed for this
    // request's failure.
    inviteID = invite;
    const Send send = [=](Backend& backend, Tag tag) {
        backend.clans.SendClanJoinRequest(clan, ClanRole::member, invite, tag);
    };
    if (clan->privacy == ClanPrivacy::closed && invite.empty())
        Reports::Record("Alliance_Join_Request", {{"clan", *clan}});
    // the alliance may have been opened or closed since the player found it
    SendRequest(API::JoinRequest, clan->name, send, [this, clan] {
        // The lists are consulted after the answer, not the privacy known before it. Without a
        // valid request in them, no success is reported from here.
        if (lists.GetJoinRequestValid(clan->id)) OnSucceeded({API::JoinRequest, clan->name});
    });
}

void AllianceManager::Leave()
{
    // Fetched now, because the name is needed for the messages after the player has left.
    const auto clan = MyClan();
    const auto leave = [this, clan] {
        m_actionLock.ReleaseActionLock(); // released before leaving, since only members can release the lock
        const Send send = [](Backend& backend, Tag tag) { backend.clans.LeaveClan(tag); };
        SendRequest(API::LeaveClan, clan ? clan->name : "", send);
        Reports::Record("Alliance_Leave");
    };
    // The lock is taken although it is released again before the request: leaving waits until no
    // other leader's action holds it.
    m_actionLock.AcquireActionLock(RestrictedClanAction::Leave, leave,
                                   [] { OnFailed({.api = API::LeaveClan, .isTold = true}); });
}

void AllianceManager::Dissolve()
{
    const auto clan = MyClan();
    // Having no alliance is reported with the same message as having too many members.
    if (!clan || !clan->CanBeDissolved()) return OnFailed({.api = API::DeleteClan, .message = "E_TOO_MANY_MEMBERS"});
    SendRequest(API::DeleteClan, clan->name, [](Backend& backend, Tag tag) { backend.clans.DeleteClan(true, tag); });
    Reports::Record("Alliance_Dissolve");
}

// --- Requests of leaders

/// Makes the other members' games read the alliance's description again.
static void NotifyMembersOfEdit()
{
    constexpr ActivityType kind = ActivityType::CLAN_INFO_UPDATED;
    if (const auto clan = AllianceManager::MyClan())
        Backend::Instance()->clanFeed.PostClanActivity(kind, clan->name, EnumText(kind));
}

void AllianceManager::EditDescription(const Attributes& attributes)
{
    const auto clan = MyClan();
    // The name is copied into both the failure and the success message, so neither depends on
    // MyClan() when the answer arrives.
    SendRequest(
        API::UpdateClanInfo, clan ? clan->name : "",
        [=](Backend& backend, Tag tag) { backend.clans.UpdateClan(ToJson(attributes), tag); },
        [name = clan ? clan->name : ""] {
            // Posted only after the servers have accepted the change. If it were posted earlier,
            // the other games could read the old description again.
            NotifyMembersOfEdit();
            Reports::Record("Alliance_Edit");
            OnSucceeded({API::UpdateClanInfo, name});
        });
}

void AllianceManager::Invite(const User& user)
{
    // The checks that follow use what this game already knows, so a hopeless invitation is refused
    // without asking the servers. A user whose `profileScores` are missing skips the check of the
    // limit.
    const int most = GameVariables::Instance().m_allianceData.m_MaxInviteLimitPerPlayer;
    const auto clan = MyClan();
    const char* refusal = nullptr;
    if (!clan || clan->HasMember(user->userName))
        refusal = "E_IS_MEMBER";
    else if (user->profileScores && user->profileScores->Invitations() >= most)
        refusal = "E_INVITE_LIMIT";
    if (refusal) return OnFailed({.api = API::SendInvite, .message = refusal});
    // The remaining seconds go along with the failure in the same form as for gifts, so a message
    // can show the wait.
    if (const int64_t wait = lists.SecondsToNextInvite(user->userName); wait > 0)
        return OnFailed({.api = API::SendInvite, .message = "E_INVITE_EXISTS", .extra = Waiting(wait)});
    SendRequest(
        API::SendInvite, NameOf(user), [=](Backend& backend, Tag tag) { backend.clans.SendClanInvites({user}, tag); },
        [=, this] {
            // Entered after the servers have accepted the invitation, so a refused one leaves no
            // entry behind.
            lists.AttemptAddInvite(user->userName);
            PlayerSaveData::MarkDirty(eSave::ALLIANCE);
            // The chat may be absent. The invitation has been sent by then, and this message only
            // makes the user's game refresh.
            if (const auto& chat = Backend::Instance()->chatHandler)
                chat->SendUserCustomRefresh(user->userName, user->userName, QV_ChatHandler::InviteTag);
            OnSucceeded({API::SendInvite, NameOf(user)});
        });
}

/// Called if a user who had asked to join is already in an alliance. If it is this one, perhaps by an invitation, the
/// player is told of a success, otherwise of a failure.
static void ShowUsersAlliance(const AllianceManager::User& user)
{
    using API = AllianceManager::API;
    // The list in memory may be older than the user's joining, so the members are requested anew
    // before deciding. If no alliance comes back, the user counts as not found and the failure is
    // shown.
    Question::Ask(
        Backend::OnClanListMembersSuccessEvent,
        [](Backend& backend, Question::Tag tag) { backend.clans.GetClanMembers(true, tag); },
        [user](const AllianceManager::Clan* clan) {
            if (clan && (*clan)->HasMember(user->userName))
                AllianceManager::OnSucceeded({API::RespondJoins, NameOf(user)});
            else
                AllianceManager::OnFailed({.api = API::RespondJoins, .message = "E_EXPIRED"});
        });
}

void AllianceManager::AnswerJoinRequest(const QV_ClanJoinRequest& request, bool accept)
{
    const auto clan = MyClan();
    // Only accepting needs a free place; a request can be declined while the alliance is full.
    if (accept && clan && clan->IsFull())
        return OnFailed({.api = API::JoinRequest, .message = "E_GROUP_MEMBERSHIP_FULL"});
    // The servers take accepted and declined requests as two lists. The one request goes into one
    // of them, and the other list stays empty.
    const std::vector<QV_ClanJoinRequest> answered{request}, none;
    const Send send = [=](Backend& backend, Tag tag) {
        backend.clans.RespondClanJoinRequests(ClanRole::member, accept ? answered : none, accept ? none : answered,
                                              tag);
    };
    // The call as a whole can succeed although this request failed, so its own entry is looked up
    // by id. An entry that is no longer in the list counts as done.
    const auto tell = [request, accept, clan] {
        const auto& all = clan->requests.requestList;
        const auto held = std::ranges::find(all, request.id, &QV_ClanJoinRequest::id);
        if (held != all.end() && held->bFailed) return ShowUsersAlliance(request.user);
        OnSucceeded({API::RespondJoins, NameOf(request.user), !accept});
    };
    // `tell` uses `clan` without a check, so nothing may be sent without an alliance.
    if (!clan) return;
    // Accepting changes the members and therefore needs the lock; declining doesn't.
    if (accept)
        SendLockedRequest(RestrictedClanAction::AcceptJoinRequest, API::RespondJoins, request.user, send, tell);
    else
        SendRequest(API::RespondJoins, NameOf(request.user), send, tell);
}

void AllianceManager::ChangeMember(RestrictedClanAction action, API api, const User& member, const Change& change,
                                   std::function<void()> then)
{
    // Runs once the lock is held. The member is looked up again here, because another leader may
    // have changed or expelled them while the player read the screen or waited for the lock.
    const Send send = [=](Backend& backend, Tag tag) {
        const auto clan = MyClan();
        const User now = clan ? clan->GetMember(member->userName) : nullptr;
        // If the member is gone or `change` returns false, a failure is raised for this tag. The
        // request then ends like a refused one, which also releases the lock and closes the
        // overlay.
        if (!now || !change(backend, *now, tag)) Backend::OnFaliure({0, "E_MEMBER_CHANGED", {}, {}, {}}, tag);
    };
    SendLockedRequest(action, api, member, send, std::move(then));
}

/// Changes a member's role. Does nothing if the role has changed in the meantime, because the player has only confirmed
/// the change that was shown.
void AllianceManager::ChangeRole(const User& member, ClanRole role, bool isPromotion)
{
    // Both methods take the same arguments, so a pointer to one of them is enough to share the
    // code below.
    const auto change = isPromotion ? &ClanRequests::PromoteClanMember : &ClanRequests::DemoteClanMember;
    ChangeMember(isPromotion ? RestrictedClanAction::Promote : RestrictedClanAction::Demote,
                 isPromotion ? API::PromoteMember : API::DemoteMember, member,
                 [change, role, before = member->clanRole](Backend& backend, const QV_User& now, Tag tag) {
                     // If the screen showed a rookie, but another leader has made them a member
                     // since, `now.clanRole` differs from `before` and nothing is sent. The second
                     // test stops changes without effect, such as promoting a co_leader to
                     // co_leader.
                     if (now.clanRole != before || role == before) return false;
                     (backend.clans.*change)(now.userName, role, tag);
                     return true;
                 });
}

void AllianceManager::Promote(const User& member)
{
    // One step up: a rookie becomes a member, and a member becomes co_leader. Any other role also
    // gives co_leader, so a co_leader is left to the check in ChangeRole.
    ChangeRole(member, member->clanRole == ClanRole::rookie ? ClanRole::member : ClanRole::co_leader, true);
}
void AllianceManager::Demote(const User& member)
{
    // One step down: a co_leader becomes a member, and a member becomes a rookie. For a rookie the
    // role stays the same, and ChangeRole sends nothing.
    ChangeRole(member, member->clanRole == ClanRole::co_leader ? ClanRole::member : ClanRole::rookie, false);
}

void AllianceManager::Kick(const User& member)
{
    // Unlike a change of role, this doesn't compare roles: it is enough that the member is still
    // in the alliance.
    ChangeMember(RestrictedClanAction::Kick, API::RemoveMember, member,
                 [](Backend& backend, const QV_User& now, Tag tag) {
                     backend.clans.RemoveClanMember(now.userName, tag);
                     return true;
                 });
}

/// Makes the member the owner; the player gets the member's role.
void AllianceManager::TransferOwnership(const User& member)
{
    ChangeMember(RestrictedClanAction::TransferOwnership, API::TransferOwnership, member,
                 [](Backend& backend, const QV_User& now, Tag tag) {
                     // The role is the one read after the lock was granted, not the one on the
                     // screen, so the player gets the member's present role.
                     backend.clans.TransferClanOwnership(now.userName, now.clanRole, tag);
                     return backend.player->bIsClanOwner;
                 });
}

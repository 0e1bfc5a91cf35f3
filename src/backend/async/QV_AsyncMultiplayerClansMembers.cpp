// The members of a clan, their roles, and requests to join. The backend decides who may change them.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanRoles.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace Groups = Vantorix::Events::Groups;
using ClanEvents = Groups::Clan;

// codes for why a player who had joined isn't a member
static constexpr int notInAClan = 111111, notInThisClan = 111112;

// Registers the handlers for answers that come back with no more than the caller's tag. Where an
// answer changes a record, that happens before its event is raised, so that listeners see the new
// state. Keep this order when adding a handler.
void QV_AsyncMultiplayer::RegisterClanMemberHandlers()
{
    m_backend.Add(ClanEvents::OnClanMemberListRetrieved, this, &QV_AsyncMultiplayer::OnClanMembersListSuccessEvent);
    ListenForFailure(ClanEvents::OnClanMemberListFailed, OnClanListMembersFailureEvent);
    m_backend.Add(ClanEvents::OnClanMemberRemoved, this, [this](ClanRef clan, UserRef, UserRef removed, Tag tag) {
        const std::string who = removed->UserName();
        // The record changes only if the clan is still the player's; the events below are raised
        // in either case. The removed member's gifting activities go along with him.
        if (const Clan his = player && player->IsJoinedToClan(clan->id) ? player->clan : nullptr) {
            his->activities.RemoveGiftingActivities(who, TimeInSeconds());
            his->RemoveMember(who);
        }
        OnSuccess(tag);
        OnRemoveClanMemberSuccessEvent(QV_User::Create(*removed), tag);
        LookAtClanAnew(true);
        // Tells the removed player's game, which otherwise wouldn't learn of it from this answer.
        if (QV_ChatHandler* chat = ConnectedChat()) chat->SendNotificationRefresh(who);
    });
    ListenForFailure(ClanEvents::OnClanMemberRemovalFailed, OnRemoveClanMemberFailureEvent);

    m_backend.Add(ClanEvents::OnClanMembershipRequestsRetrieved, this, &QV_AsyncMultiplayer::OnJoinRequestsRetrieved);
    ListenForFailure(ClanEvents::OnClanMembershipReqListingFailed, OnClanListJoinRequestsFailureEvent);
    m_backend.Add(ClanEvents::OnClanMembershipsUpdated, this, &QV_AsyncMultiplayer::OnJoinRequestsAnswered);
    ListenForFailure(ClanEvents::OnClanMembershipUpdateFailed, OnClanRespondJoinRequestsFailureEvent);
    // A second listener for the same failure, besides the one above that raises the event.
    m_backend.Add(ClanEvents::OnClanMembershipUpdateFailed, this, &QV_AsyncMultiplayer::RecountRoles);

    m_backend.Add(ClanEvents::OnClanInvitesSent, this, [this](UserRef, ClanRef, Tag tag) {
        OnSuccess(tag);
        // The answer doesn't say who was invited, so the users come from tempInviteUsers, which
        // SendClanInvites has filled.
        if (QV_ChatHandler* chat = ConnectedChat())
            for (const User& user : tempInviteUsers) chat->SendInvitesRefresh(user->userName);
        // The exchange empties the list before the listeners run. A listener may therefore send
        // new invitations at once without their list being cleared afterwards.
        OnClanInviteSentSuccessEvent(std::exchange(tempInviteUsers, {}), tag);
    });
    ListenForFailure(ClanEvents::OnClanInvitesFailed, OnClanInviteSentFailureEvent);
    m_backend.Add(ClanEvents::OnClanInvitesRetrieved, this,
                  [this](UserRef, const std::vector<VXGroupInvite>& invites, Tag tag) {
                      OnSuccess(tag);
                      TakeInvites(invites, tag);
                  });
    ListenForFailure(ClanEvents::OnClanInviteListFailed, OnGetPendingClanInvitesFailureEvent);

    // Only the failure is registered here. TransferClanOwnership attaches the success handler
    // itself, since it needs the former owner's new role, which the answer doesn't contain.
    ListenForFailure(ClanEvents::OnClanOwnershipTransferFailed, OnClanTransferOwnershipFailureEvent);
    // Promotion and demotion are answered alike and differ only in their event. Listeners must
    // expect a null user, which GiveRole returns for somebody outside the player's clan.
    const auto tellRole = [this](auto& event) {
        return [this, &event](ClanRef clan, UserRef member, Text role, Tag tag) {
            const User known = GiveRole(*clan, *member, EnumFrom<ClanRole>(role));
            OnSuccess(tag);
            event(known, tag);
            LookAtClanAnew(false);
        };
    };
    m_backend.Add(ClanEvents::OnClanPromotionSucceeded, this, tellRole(OnClanPromotionSuccessEvent));
    ListenForFailure(ClanEvents::OnClanPromotionFailed, OnClanPromotionFailureEvent);
    m_backend.Add(ClanEvents::OnClanDemotionSucceeded, this, tellRole(OnClanDemotionSuccessEvent));
    ListenForFailure(ClanEvents::OnClanDemotionFailed, OnClanDemotionFailureEvent);
    m_backend.Add(ClanEvents::OnClanRolesRetrieved, this, [this](const std::vector<VXClanRole>& roles, Tag tag) {
        // Created with the first answer and kept, so later answers add to the same object and
        // others may hold on to it.
        if (!clanRoles) clanRoles = std::make_shared<QV_ClanRoles>();
        for (const VXClanRole& role : roles) clanRoles->AddRole(role);
        OnSuccess(tag);
    });
    // No event is raised for this failure; just the general handling takes place.
    m_backend.Add(ClanEvents::OnClanRoleListFailed, this,
                  [](const VXException& exception, Tag tag) { OnFaliure(exception, tag); });
    m_backend.Add(ClanEvents::OnClanMsgPosted, this, [](UserRef, ClanRef, Tag tag) {
        OnSuccess(tag);
        OnClanPostMsgSuccessEvent(tag);
    });
    ListenForFailure(ClanEvents::OnClanMsgPostFailed, OnClanPostMsgFailureEvent);
}

/// Fetches the clan again, since other members may have changed it.
void QV_AsyncMultiplayer::LookAtClanAnew(bool isOfMembers)
{
    // The list of members is only fetched if it may have changed, and then regardless of the pause
    // in GetClanMembers. The tags are empty because the caller's request has already been
    // answered.
    if (isOfMembers) GetClanMembers(true, {});
    FetchNextClanActivities({});
    if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
}

// --- Members

void QV_AsyncMultiplayer::GetClanMembers(bool bForced, Tag tag)
{
    constexpr double rest = 5.0; // seconds
    if (!IsInClan()) return;
    // Zero means never asked, or that the last request failed; both allow a new one at once. Asked
    // at 100.0, a call at 103.0 does nothing and raises no event, while one at 105.0 asks again.
    const double asked = player->clan->membersAskedAt;
    if (asked <= 0.0 || Time::RealSinceStart() - asked >= rest || bForced) LookAtMembers({}, tag);
}

void QV_AsyncMultiplayer::LookAtMembers(Look look, Tag tag)
{
    const BusyCount::Gate gate = InitialCheck(tag);
    // Checked again although GetClanMembers has done so, because LookAtProfile also comes here,
    // after an answer that may have taken the player out of his clan.
    if (!gate || !IsInClan()) return;
    const Clan clan = player->clan;
    // Set when sending, not when answered, so that further calls are held back while the request
    // is on its way.
    clan->membersAskedAt = Time::RealSinceStart();
    // The player may have left the clan before the answer, and then there is nobody to look for in
    // it.
    const auto take = [this, look, tag = tag](const Clan& told) {
        if (told == PlayersClan()) FindHim(look, tag);
    };
    const auto fail = [this, look, clan, tag = tag] {
        // Undoes the mark from above, so that a failed request doesn't hold back the next one.
        clan->membersAskedAt = 0.0;
        if (look.hasJustJoined && clan == PlayersClan()) OnAutoJoined(tag); // the profile names the clan already
    };
    // Waits for the game's own event, not the backend's. OnClanMembersListSuccessEvent raises it
    // last, so the members are already copied when FindHim looks through them.
    clan->ToBackend()->ListMembers(tag.Either(OnClanListMembersSuccessEvent, Bind(this, take), Bind(this, fail)));
}

void QV_AsyncMultiplayer::GetClanMembers(const Clan& clan, Tag tag)
{
    // The player's own clan has a member list request with a pause; another clan's members come
    // with its info.
    if (clan && clan == PlayersClan()) return GetClanMembers(false, tag);
    if (clan) GetClanInfo(clan->id, true, tag);
}

void QV_AsyncMultiplayer::OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Tag tag)
{
    const Clan record = RecordOf(*clan);
    // The list pairs each user with a role as text, so the owner is the one with "owner". If there
    // is none, the previous owner is kept.
    const auto owner = std::ranges::find(members, "owner", &ClanMembers::value_type::second);
    if (owner != members.end()) record->owner = QV_User::Create(*owner->first);
    record->CopyMembersFrom(members);
    OnSuccess(tag);
    // Comes after the copy, so the role follows the new list, and before the event, so listeners
    // already see it.
    if (record == PlayersClan()) player->UpdateClanRole();
    OnClanListMembersSuccessEvent(record, tag);
}

/// Called if the player isn't in the list of members. The list may be older than the membership, or have a name that
/// the player has changed on another device: fetches the profile and another list. If they still contradict each other,
/// the backend's records are corrected.
void QV_AsyncMultiplayer::FindHim(Look look, Tag tag)
{
    // GetMember can return a member whose name differs from the player's. At the first look that
    // is a reason to look again; at the second it is accepted. The path is LookAtMembers, here,
    // LookAtProfile, LookAtMembers and here once more with isSecond set, so it ends after one
    // repetition.
    const User him = player->clan->GetMember(userName);
    if (him && (him->userName == userName || look.isSecond)) {
        if (look.hasJustJoined) OnAutoJoined(tag);
    } else if (!look.isSecond) {
        // Only somebody who has just joined is waiting for an outcome, so only then is the
        // caller's tag passed on.
        LookAtProfile({.isSecond = true, .hasJustJoined = look.hasJustJoined}, look.hasJustJoined ? tag : ReplyTag());
    } else {
        // The correction happens in any case, but the failure event is raised only for a join.
        ForceResetClanMembership({});
        if (look.hasJustJoined) OnClanAutoJoinedFailureEvent(notInThisClan, "Player Is Not Part This Clan", tag);
    }
}

void QV_AsyncMultiplayer::LookAtProfile(Look look, Tag tag)
{
    const auto take = [this, look, tag = tag](const User&) {
        // The fresh profile may name no clan at all. After a join that is reported with its own
        // code; otherwise LookAtMembers simply ends, since the player is in no clan.
        if (look.hasJustJoined && !player->HasJoinedClan())
            return OnClanAutoJoinedFailureEvent(notInAClan, "Player Is Not Part Of Any Clan", tag);
        LookAtMembers(look, tag);
    };
    const auto fail = [this, look, tag = tag] {
        if (!look.hasJustJoined) return;
        ::VXManager::instance()->WhenAnswered("joined", Bind(this, [this] { GetProfile({}, {}); }));
        OnClanAutoJoinedFailureEvent(0, "NO_ANSWER", tag);
    };
    GetProfile({}, tag.Either(OnGetProfileSuccessEvent, Bind(this, take), Bind(this, fail)));
}

void QV_AsyncMultiplayer::OnAutoJoined(Tag tag)
{
    // Held in a local, so the event names the clan that was joined, whatever BeginInClan does to
    // the player's record.
    const Clan clan = player->clan;
    BeginInClan(tag);
    OnClanAutoJoinedSuccessEvent(clan, tag);
}

void QV_AsyncMultiplayer::RemoveClanMember(Text uName, Tag tag)
{
    // A name that isn't in the record sends nothing and raises no event. The member stays in the
    // record until the backend confirms the removal.
    const User member = IsInClan() ? player->clan->GetMember(uName) : nullptr;
    if (!member) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->RemoveMember(currentPlayerUser, member->GetVXUser(), tag);
}

// --- Roles

/// Null if the user is in no clan that the game knows.
QV_AsyncMultiplayer::User QV_AsyncMultiplayer::GiveRole(const VXClan& clan, const VXUser& user,
                                                        std::optional<ClanRole> role)
{
    const bool isHis = player && player->IsJoinedToClan(clan.id);
    const std::shared_ptr<QV_User> member = isHis ? player->clan->GetMember(user.UserName()) : nullptr;
    // Without a role that the game knows, the member is returned unchanged, so the event can still
    // name him.
    if (!member || !role) return member;
    member->clanRole = *role;
    // Role and owner flag must change together, since other methods here check the flag and not
    // the role.
    member->bIsClanOwner = *role == ClanRole::owner;
    // The member may be the player himself, so his own role is updated as well.
    player->UpdateClanRole();
    return member;
}

void QV_AsyncMultiplayer::PromoteClanMember(Text uName, ClanRole role, Tag tag) { ChangeRole(uName, role, true, tag); }
void QV_AsyncMultiplayer::DemoteClanMember(Text uName, ClanRole role, Tag tag) { ChangeRole(uName, role, false, tag); }

void QV_AsyncMultiplayer::ChangeRole(Text uName, ClanRole role, bool isPromotion, Tag tag)
{
    const User member = IsInClan() ? player->clan->GetMember(uName) : nullptr;
    // A role that the member already has, or none at all, sends nothing. Whether the new role is
    // really higher or lower isn't compared here.
    if (!member || role == ClanRole::none || role == member->clanRole) return;
    // The two backend methods take the same arguments, so a pointer to the right one is enough.
    const auto change = isPromotion ? &VXClan::PromoteMember : &VXClan::DemoteMember;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        (*player->clan->ToBackend().*change)(*currentPlayerUser, member->GetVXUser(), EnumText(role), tag);
}

void QV_AsyncMultiplayer::TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Tag tag)
{
    // Only the owner can give the clan away, and only to a member that the record knows.
    const User member = IsInClan() && player->bIsClanOwner ? player->clan->GetMember(uName) : nullptr;
    if (!member) return;
    // None is sent as an empty text. When the answer comes, OnOwnershipTransferred takes none to
    // mean an ordinary member.
    const std::string role = oldOwnersRole == ClanRole::none ? "" : EnumText(oldOwnersRole);
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->TransferOwnership(
            currentPlayerUser, member->GetVXUser(), role,
            tag.When(ClanEvents::OnClanOwnershipTransferred,
                     Bind(this, [this, oldOwnersRole, tag = tag](ClanRef clan, UserRef before, UserRef now) {
                         OnOwnershipTransferred(clan, before, oldOwnersRole, now, tag);
                     })));
}

void QV_AsyncMultiplayer::OnOwnershipTransferred(ClanRef clan, UserRef before, ClanRole beforesRole, UserRef now,
                                                 Tag tag)
{
    if (player && player->IsJoinedToClan(clan->id)) player->clan->owner = QV_User::Create(*now);
    m_membership.CopyFrom(clan);
    // The former owner gets his new role first, which clears his owner flag; without it, two
    // members would be marked as owner. For a clan that isn't the player's, both calls change
    // nothing and the event gets a null user.
    GiveRole(*clan, *before, beforesRole == ClanRole::none ? ClanRole::member : beforesRole);
    const User owner = GiveRole(*clan, *now, ClanRole::owner);
    OnSuccess(tag);
    OnClanTransferOwnershipSuccessEvent(owner, tag);
    LookAtClanAnew(true);
}

void QV_AsyncMultiplayer::FetchClanRoles(Tag tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::ListAvailableRoles(tag);
}

// --- Requests to join

void QV_AsyncMultiplayer::GetClanJoinRequests(Tag tag)
{
    // Only one such request runs at a time: further calls are dropped until
    // OnJoinRequestsRetrieved calls End. Begin takes the caller's tag and gives the one to send.
    if (!IsInClan() || m_requestsAsked) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    player->clan->ToBackend()->ListMembershipRequests(*currentPlayerUser, m_requestsAsked.Begin(tag));
}

void QV_AsyncMultiplayer::OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told,
                                                  Tag tag)
{
    OnSuccess(tag);
    const Clan record = RecordOf(*clan);
    QV_ClanJoinRequests& requests = record->requests;
    std::vector<QV_ClanJoinRequest> added;
    for (const VXClanMembershipRequest& request : told) {
        const std::string who = request.user->UserName();
        // Requests can outlast their purpose: a sender who is a member already is left out, as is
        // one for whom IsMatched is true.
        if (IsMatched(who) || record->HasMember(who)) continue;
        const auto [place, isNew] = requests.AddRequest(request);
        // Listeners get the whole list and, apart from it, what is new. Of three requests, one
        // from a member and one already known, just the third is in added.
        if (isNew) added.push_back(requests.requestList[place]);
    }
    requests.lastTimeStamp = TimeInSeconds();
    // Ended before the event, so that a listener can ask again from within it.
    m_requestsAsked.End();
    OnClanListJoinRequestsSuccessEvent(requests, added, tag);
}

void QV_AsyncMultiplayer::RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                                  std::vector<QV_ClanJoinRequest> rejected, Tag tag)
{
    // Only the owner answers requests, and at least one must be accepted or rejected.
    if (!IsInClan() || !player->bIsClanOwner || (accepted.empty() && rejected.empty())) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    const auto toBackend = [](const std::vector<QV_ClanJoinRequest>& requests) {
        std::vector<VXClanMembershipRequest> answered;
        for (const QV_ClanJoinRequest& request : requests) answered.push_back(request.ToBackend());
        return answered;
    };
    if (!accepted.empty()) m_membership.asked = player->clan;
    player->clan->ToBackend()->UpdateMemberships(currentPlayerUser, role == ClanRole::none ? "" : EnumText(role),
                                                 toBackend(accepted), toBackend(rejected), tag);
    // The answer names only the requests that failed, so both lists are kept for
    // OnJoinRequestsAnswered. They are moved after the call, because toBackend still reads them in
    // it.
    tempAcceptedRequests = std::move(accepted);
    tempRejectedRequests = std::move(rejected);
}

/// Some requests may have failed, because their senders have joined another clan.
void QV_AsyncMultiplayer::OnJoinRequestsAnswered(UserRef, ClanRef clan,
                                                 const std::vector<VXClanMembershipRequest>& failed, Tag tag)
{
    const Clan record = RecordOf(*clan);
    // With 1 and 2 accepted and 2 among the failed, 1 becomes bAccepted and its sender a member,
    // while 2 becomes bFailed and bExpired with expiresAt 0. A rejected request is never
    // bAccepted, even if its answer went through.
    const auto answer = [&](std::vector<QV_ClanJoinRequest>& requests, bool isAccepted) {
        for (QV_ClanJoinRequest& request : requests) {
            request.bReplied = true;
            request.bFailed = std::ranges::count(failed, request.id, &VXClanMembershipRequest::request_id) > 0;
            request.bAccepted = isAccepted && !request.bFailed;
            // Or-assigned, so a request that had expired before stays so, even if its answer
            // succeeded.
            request.bExpired |= request.bFailed;
            if (request.bFailed) request.expiresAt = 0;
            if (request.bAccepted) record->AddMember(request.user, ClanRole::member);
            // The record holds its own copies, so the outcome is written back to the one with the
            // same id. One that is no longer there is skipped.
            const auto held = std::ranges::find(record->requests.requestList, request.id, &QV_ClanJoinRequest::id);
            if (held != record->requests.requestList.end()) *held = request;
        }
    };
    answer(tempAcceptedRequests, true);
    answer(tempRejectedRequests, false);
    OnSuccess(tag);
    OnClanRespondJoinRequestsSuccessEvent(tempAcceptedRequests, tempRejectedRequests, tag);
    // The accepted senders were added above, so the list of members isn't fetched again.
    LookAtClanAnew(false);
    // Rejected senders are told as well, so that their games refresh too.
    if (QV_ChatHandler* chat = ConnectedChat())
        for (const auto* requests : {&tempAcceptedRequests, &tempRejectedRequests})
            for (const QV_ClanJoinRequest& request : *requests) chat->SendNotificationRefresh(request.user->userName);
}

// --- Invitations

void QV_AsyncMultiplayer::SendClanInvites(const std::vector<User>& users, Tag tag)
{
    if (!IsInClan()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    VXClan::Users invited;
    // The users are dereferenced without a check, so the list must not contain null.
    for (const User& user : users) invited.push_back(user->GetVXUser());
    // Filled before sending, because the handler for the answer reads the users from here.
    tempInviteUsers = users;
    player->clan->ToBackend()->SendInvites(currentPlayerUser, invited, tag);
}

void QV_AsyncMultiplayer::GetPendingClanInvites(Tag tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::ListClanInvites(currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::TakeInvites(const std::vector<VXGroupInvite>& invites, Tag tag)
{
    // The player may be gone by the time the answer arrives, and the invitations are stored with
    // him.
    if (!player) return;
    std::vector<QV_ClanInvite> came;
    // AddInviteRequest gives a place only for some invitations; just those are copied for
    // listeners as having come, next to the full list.
    for (const VXGroupInvite& invite : invites)
        if (const std::optional<size_t> place = player->clanInvites.AddInviteRequest(invite))
            came.push_back(player->clanInvites.inviteList[*place]);
    player->clanInvites.RefreshLatestInviteTimestamp();
    OnGetPendingClanInvitesSuccessEvent(player->clanInvites, came, tag);
}

void QV_AsyncMultiplayer::PostClanMessage(const Json& message, Tag tag)
{
    // An empty message isn't sent. The answer brings only the tag, so a listener that needs the
    // text must remember it.
    if (!IsInClan() || message.Count() == 0) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->PostMessage(currentPlayerUser, message, tag);
}

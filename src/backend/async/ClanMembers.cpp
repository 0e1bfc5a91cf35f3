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
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/scene/Time.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
namespace Groups = Vantorix::Events::Groups;
using ClanEvents = Groups::Clan;

// error codes for a player who should be a member, but is in no clan, or not in this one
static constexpr int notInAClan = 111111, notInThisClan = 111112;

// Connects the answers about members, invitations and roles. Handlers that raise an event first
// update the game's records and call OnSuccess, so listeners see the new state. For a transfer of
// ownership only the failure is connected here: its success needs the old owner's next role, which
// TransferClanOwnership binds to the tag.
void ClanRequests::ListenForMembers(Connections& listening)
{
    listening.Add(ClanEvents::OnClanMemberListRetrieved, &m_backend,
                  std::bind_front(&ClanRequests::OnClanMembersListSuccessEvent, this));
    m_backend.ListenForFailure(ClanEvents::OnClanMemberListFailed, OnClanListMembersFailureEvent);
    listening.Add(ClanEvents::OnClanMemberRemoved, &m_backend, [this](ClanRef clan, UserRef, UserRef removed, Tag tag) {
        const std::string who = removed->UserName();
        // The local list is changed only if the removal concerns the player's present clan. The
        // event below is raised in either case.
        if (const Clan own =
                m_backend.player && m_backend.player->IsJoinedToClan(clan->id) ? m_backend.player->clan : nullptr) {
            own->activities.RemoveGiftingActivities(who, Backend::TimeInSeconds());
            own->RemoveMember(who);
        }
        Backend::OnSuccess(tag);
        // Creates the user from the backend's answer, because the clan's own entry may be gone by
        // now.
        OnRemoveClanMemberSuccessEvent(QV_User::Create(*removed), tag);
        RefreshClan(true);
        if (QV_ChatHandler* chat = m_backend.ConnectedChat()) chat->SendNotificationRefresh(who);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanMemberRemovalFailed, OnRemoveClanMemberFailureEvent);

    listening.Add(ClanEvents::OnClanMembershipRequestsRetrieved, &m_backend,
                  std::bind_front(&ClanRequests::OnJoinRequestsRetrieved, this));
    m_backend.ListenForFailure(ClanEvents::OnClanMembershipReqListingFailed, OnClanListJoinRequestsFailureEvent);
    listening.Add(ClanEvents::OnClanMembershipsUpdated, &m_backend,
                  std::bind_front(&ClanRequests::OnJoinRequestsAnswered, this));
    m_backend.ListenForFailure(ClanEvents::OnClanMembershipUpdateFailed, OnClanRespondJoinRequestsFailureEvent);
    listening.Add(ClanEvents::OnClanMembershipUpdateFailed, &m_backend,
                  std::bind_front(&ClanRequests::RecountRoles, this));

    listening.Add(ClanEvents::OnClanInvitesSent, &m_backend, [this](UserRef, ClanRef, Tag tag) {
        Backend::OnSuccess(tag);
        // Must run before the exchange below, which empties the list.
        if (QV_ChatHandler* chat = m_backend.ConnectedChat())
            for (const User& user : tempInviteUsers) chat->SendInvitesRefresh(user->userName);
        // The list is emptied before the listeners run. If one of them sends new invitations at
        // once, their users stay in tempInviteUsers for the next answer.
        OnClanInviteSentSuccessEvent(std::exchange(tempInviteUsers, {}), tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanInvitesFailed, OnClanInviteSentFailureEvent);
    listening.Add(ClanEvents::OnClanInvitesRetrieved, &m_backend,
                  [this](UserRef, const std::vector<VXGroupInvite>& invites, Tag tag) {
                      Backend::OnSuccess(tag);
                      ReceiveInvites(invites, tag);
                  });
    m_backend.ListenForFailure(ClanEvents::OnClanInviteListFailed, OnGetPendingClanInvitesFailureEvent);

    m_backend.ListenForFailure(ClanEvents::OnClanOwnershipTransferFailed, OnClanTransferOwnershipFailureEvent);
    // Builds the same handler for promotions and demotions, which differ only in the event. The
    // event is captured by reference, so it must outlive the connection. Listeners get null if the
    // member isn't in the player's clan.
    const auto tellRole = [this](auto& event) {
        return [this, &event](ClanRef clan, UserRef member, Text role, Tag tag) {
            const User known = GiveRole(*clan, *member, EnumFrom<ClanRole>(role));
            Backend::OnSuccess(tag);
            event(known, tag);
            RefreshClan(false);
        };
    };
    listening.Add(ClanEvents::OnClanPromotionSucceeded, &m_backend, tellRole(OnClanPromotionSuccessEvent));
    m_backend.ListenForFailure(ClanEvents::OnClanPromotionFailed, OnClanPromotionFailureEvent);
    listening.Add(ClanEvents::OnClanDemotionSucceeded, &m_backend, tellRole(OnClanDemotionSuccessEvent));
    m_backend.ListenForFailure(ClanEvents::OnClanDemotionFailed, OnClanDemotionFailureEvent);
    listening.Add(ClanEvents::OnClanRolesRetrieved, &m_backend, [this](const std::vector<VXClanRole>& roles, Tag tag) {
        // Created with the first answer; later answers add to the same object, so holders of the
        // pointer see them.
        if (!clanRoles) clanRoles = std::make_shared<QV_ClanRoles>();
        for (const VXClanRole& role : roles) clanRoles->AddRole(role);
        Backend::OnSuccess(tag);
    });
    listening.Add(ClanEvents::OnClanRoleListFailed, &m_backend,
                  [](const VXException& exception, Tag tag) { Backend::OnFaliure(exception, tag); });
    listening.Add(ClanEvents::OnClanMsgPosted, &m_backend, [](UserRef, ClanRef, Tag tag) {
        Backend::OnSuccess(tag);
        OnClanPostMsgSuccessEvent(tag);
    });
    m_backend.ListenForFailure(ClanEvents::OnClanMsgPostFailed, OnClanPostMsgFailureEvent);
}

/// Fetches the clan's news after this player has changed the clan, and lets the other members' games fetch them, too.
/// With `isOfMembers`, also fetches the list of members.
void ClanRequests::RefreshClan(bool isOfMembers)
{
    // Forced, since a list fetched less than five seconds ago may be from before the change.
    if (isOfMembers) GetClanMembers(true, {});
    m_backend.clanFeed.FetchNextClanActivities({});
    if (QV_ChatHandler* chat = m_backend.ConnectedChat()) chat->SendActivityRefresh();
}

void ClanRequests::ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    m_membership.ReceiveMessages(messages, tag);
    std::vector<VXGroupInvite> invites;
    // With a pointer, any_cast returns null for other contents instead of throwing, so messages of
    // other kinds are passed over.
    for (const VXNotificationMessage& message : messages)
        if (const auto* invite = std::any_cast<VXGroupInvite>(&message.data)) invites.push_back(*invite);
    // ReceiveInvites raises its event even for an empty list, so it is called only if there are
    // invitations.
    if (!invites.empty()) ReceiveInvites(invites, tag);
}

// --- Members

void ClanRequests::OnClanInProfile()
{
    // While an earlier check is open, another one isn't started.
    if (!m_joining) CheckMembership({.hasJustJoined = true}, m_joining.Begin({}));
}

void ClanRequests::GetClanMembers(bool bForced, Tag tag)
{
    constexpr double rest = 5.0; // seconds for which the last list of members counts as new
    if (!IsInClan()) return;
    const double asked = m_backend.player->clan->membersAskedAt;
    // A time of zero means that no list was asked for yet or that the last request failed. After a
    // request at second 100, a call at 103 is skipped and one at 105 fetches again.
    if (asked <= 0.0 || Time::RealSinceStart() - asked >= rest || bForced) CheckMembership({}, tag);
}

// Fetches the list of members and then checks that the player is in it. If not,
// CheckPlayerIsMember goes through CheckProfile and back to here with isSecond set, so there are
// at most two rounds. With hasJustJoined, the tag's asker waits for the result of joining, and it
// is passed along through the rounds.
void ClanRequests::CheckMembership(Look look, Tag tag)
{
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate || !IsInClan()) return;
    const Clan clan = m_backend.player->clan;
    // Set when asking, not when the answer comes, so that unforced calls in the meantime don't
    // send the same request again.
    clan->membersAskedAt = Time::RealSinceStart();
    const auto take = [this, look, tag = tag](const Clan& told) {
        // The player may have changed clans while the request was under way; then this list says
        // nothing about the present membership.
        if (told == Backend::PlayersClan()) CheckPlayerIsMember(look, tag);
    };
    const auto fail = [this, look, clan, tag = tag] {
        // Clears the time, so that the next call may try again without waiting five seconds.
        clan->membersAskedAt = 0.0;
        if (look.hasJustJoined && clan == Backend::PlayersClan())
            // Counts the player as a member although the list of members couldn't be fetched, since the profile names
            // the clan.
            OnAutoJoined(tag);
    };
    // Success is taken from the game's own event, which is raised after the members were copied
    // into the clan. The check can therefore search the clan's new list.
    clan->ToBackend()->ListMembers(
        tag.Either(OnClanListMembersSuccessEvent, Bind(&m_backend, take), Bind(&m_backend, fail)));
}

void ClanRequests::GetClanMembers(const Clan& clan, Tag tag)
{
    // The player's own clan goes through the method that limits how often the list is fetched.
    // Other clans are asked for by id, and null does nothing.
    if (clan && clan == Backend::PlayersClan()) return GetClanMembers(false, tag);
    if (clan) GetClanInfo(clan->id, true, tag);
}

void ClanRequests::OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Tag tag)
{
    const Clan record = RecordOf(*clan);
    // If nobody in the list has the role "owner", the owner known so far stays.
    const auto owner = std::ranges::find(members, "owner", &ClanMembers::value_type::second);
    if (owner != members.end()) record->owner = QV_User::Create(*owner->first);
    record->CopyMembersFrom(members);
    Backend::OnSuccess(tag);
    // Must follow the copying of the members, so that the player's role is updated with the new
    // list in place.
    if (record == Backend::PlayersClan()) m_backend.player->UpdateClanRole();
    OnClanListMembersSuccessEvent(record, tag);
}

/// Called if the player isn't in the list of members. The list may be older than the membership, or have a name that
/// the player has changed on another device: fetches the profile and another list. If they still contradict each other,
/// the backend's records are corrected.
void ClanRequests::CheckPlayerIsMember(Look look, Tag tag)
{
    const User member = m_backend.player->clan->GetMember(Backend::userName);
    // The first look demands exactly the same name, as a difference may mean that the name was
    // changed elsewhere. In the second look, the member that GetMember finds is enough.
    if (member && (member->userName == Backend::userName || look.isSecond)) {
        if (look.hasJustJoined) OnAutoJoined(tag);
    } else if (!look.isSecond) {
        // Unless the player has just joined, the asker already got an answer with the list, so the
        // second round runs with an empty tag.
        CheckProfile({.isSecond = true, .hasJustJoined = look.hasJustJoined}, look.hasJustJoined ? tag : ReplyTag());
    } else {
        // Reached only after the second look. The membership is reset in both cases, but only
        // somebody who waits for joining is told of a failure.
        ForceResetClanMembership({});
        if (look.hasJustJoined) OnClanAutoJoinedFailureEvent(notInThisClan, "Player Is Not Part This Clan", tag);
    }
}

void ClanRequests::CheckProfile(Look look, Tag tag)
{
    const auto take = [this, look, tag = tag](const User&) {
        // The new profile names no clan, so a second list would be pointless. For a player who
        // hasn't just joined, CheckMembership returns by itself in that case.
        if (look.hasJustJoined && !m_backend.player->HasJoinedClan())
            return OnClanAutoJoinedFailureEvent(notInAClan, "Player Is Not Part Of Any Clan", tag);
        CheckMembership(look, tag);
    };
    const auto fail = [this, look, tag = tag] {
        // Without a join to report, a lost answer changes nothing. When joining, the failure is
        // reported, and fetching the profile is left with the VXManager under the key "joined".
        if (!look.hasJustJoined) return;
        ::VXManager::instance()->WhenAnswered("joined", Bind(&m_backend, [this] { m_backend.GetProfile({}, {}); }));
        // The code 0 tells this case from the two codes above, which are used when the profile or
        // the list contradicts the membership.
        OnClanAutoJoinedFailureEvent(0, "NO_ANSWER", tag);
    };
    m_backend.GetProfile({}, tag.Either(OnGetProfileSuccessEvent, Bind(&m_backend, take), Bind(&m_backend, fail)));
}

void ClanRequests::OnAutoJoined(Tag tag)
{
    // Held in a variable, so that the event names this clan even if starting the updates changes
    // the player's clan.
    const Clan clan = m_backend.player->clan;
    StartClanUpdates(tag);
    OnClanAutoJoinedSuccessEvent(clan, tag);
}

void ClanRequests::RemoveClanMember(Text uName, Tag tag)
{
    const User member = IsInClan() ? m_backend.player->clan->GetMember(uName) : nullptr;
    // For a name that isn't in the clan, nothing is sent and no event is raised. The member leaves
    // the local list only when OnClanMemberRemoved arrives.
    if (!member) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->RemoveMember(m_backend.currentPlayerUser, member->GetVXUser(), tag);
}

// --- Roles

/// Returns a member of the player's clan, and first sets the member's role if one is given. Null if the user is in no
/// clan that the game knows.
ClanRequests::User ClanRequests::GiveRole(const VXClan& clan, const VXUser& user, std::optional<ClanRole> role)
{
    const bool isOwnClan = m_backend.player && m_backend.player->IsJoinedToClan(clan.id);
    const std::shared_ptr<QV_User> member = isOwnClan ? m_backend.player->clan->GetMember(user.UserName()) : nullptr;
    // Without a role, this only looks up the member and changes nothing.
    if (!member || !role) return member;
    member->clanRole = *role;
    // The flag must change together with the role, since both tell who owns the clan.
    member->bIsClanOwner = *role == ClanRole::owner;
    // The changed member may be the player, whose own role has to follow.
    m_backend.player->UpdateClanRole();
    return member;
}

void ClanRequests::PromoteClanMember(Text uName, ClanRole role, Tag tag) { ChangeRole(uName, role, true, tag); }
void ClanRequests::DemoteClanMember(Text uName, ClanRole role, Tag tag) { ChangeRole(uName, role, false, tag); }

void ClanRequests::ChangeRole(Text uName, ClanRole role, bool isPromotion, Tag tag)
{
    const User member = IsInClan() ? m_backend.player->clan->GetMember(uName) : nullptr;
    // A role that the member already has isn't sent, and neither is `none`.
    if (!member || role == ClanRole::none || role == member->clanRole) return;
    // The caller's choice of method alone decides which request is sent; the old and new roles
    // aren't compared for rank.
    const auto change = isPromotion ? &VXClan::PromoteMember : &VXClan::DemoteMember;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        (*m_backend.player->clan->ToBackend().*change)(*m_backend.currentPlayerUser, member->GetVXUser(),
                                                       EnumText(role), tag);
}

void ClanRequests::TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Tag tag)
{
    const User member =
        IsInClan() && m_backend.player->bIsClanOwner ? m_backend.player->clan->GetMember(uName) : nullptr;
    if (!member) return;
    // `none` leaves the old owner's role to the backend, which gets an empty text.
    // OnOwnershipTransferred then counts the old owner as an ordinary member.
    const std::string role = oldOwnersRole == ClanRole::none ? "" : EnumText(oldOwnersRole);
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->TransferOwnership(
            m_backend.currentPlayerUser, member->GetVXUser(), role,
            tag.When(ClanEvents::OnClanOwnershipTransferred,
                     Bind(&m_backend, [this, oldOwnersRole, tag = tag](ClanRef clan, UserRef before, UserRef now) {
                         OnOwnershipTransferred(clan, before, oldOwnersRole, now, tag);
                     })));
}

void ClanRequests::OnOwnershipTransferred(ClanRef clan, UserRef before, ClanRole beforesRole, UserRef now, Tag tag)
{
    if (m_backend.player && m_backend.player->IsJoinedToClan(clan->id))
        m_backend.player->clan->owner = QV_User::Create(*now);
    m_membership.CopyFrom(clan);
    // The old owner gives up the role before the new one gets it, so the local list doesn't show
    // both as owners in between. Both follow CopyFrom, so these roles have the last word.
    GiveRole(*clan, *before, beforesRole == ClanRole::none ? ClanRole::member : beforesRole);
    const User owner = GiveRole(*clan, *now, ClanRole::owner);
    Backend::OnSuccess(tag);
    OnClanTransferOwnershipSuccessEvent(owner, tag);
    RefreshClan(true);
}

void ClanRequests::FetchClanRoles(Tag tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) VXClan::ListAvailableRoles(tag);
}

// --- Requests to join

void ClanRequests::GetClanJoinRequests(Tag tag)
{
    if (!IsInClan() || m_requestsAsked) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    // The question is opened only after this check. Opened earlier, it would stay open when no
    // request is sent, and block later calls.
    if (!gate) return;
    m_backend.player->clan->ToBackend()->ListMembershipRequests(*m_backend.currentPlayerUser,
                                                                m_requestsAsked.Begin(tag));
}

void ClanRequests::OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told, Tag tag)
{
    Backend::OnSuccess(tag);
    const Clan record = RecordOf(*clan);
    QV_ClanJoinRequests& requests = record->requests;
    std::vector<QV_ClanJoinRequest> added;
    for (const VXClanMembershipRequest& request : told) {
        const std::string who = request.user->UserName();
        // Leaves out the player and those who are members by now, whose requests need no answer.
        if (Backend::IsMatched(who) || record->HasMember(who)) continue;
        // A request that the list already had isn't reported as new, so repeated fetches don't
        // announce it twice.
        const auto [place, isNew] = requests.AddRequest(request);
        if (isNew) added.push_back(requests.requestList[place]);
    }
    requests.lastTimeStamp = Backend::TimeInSeconds();
    m_requestsAsked.End();
    OnClanListJoinRequestsSuccessEvent(requests, added, tag);
}

void ClanRequests::RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                           std::vector<QV_ClanJoinRequest> rejected, Tag tag)
{
    // Only the owner may answer, and at least one of the two lists must have an entry.
    if (!IsInClan() || !m_backend.player->bIsClanOwner || (accepted.empty() && rejected.empty())) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    const auto toBackend = [](const std::vector<QV_ClanJoinRequest>& requests) {
        std::vector<VXClanMembershipRequest> answered;
        for (const QV_ClanJoinRequest& request : requests) answered.push_back(request.ToBackend());
        return answered;
    };
    if (!accepted.empty()) m_membership.asked = m_backend.player->clan;
    m_backend.player->clan->ToBackend()->UpdateMemberships(m_backend.currentPlayerUser,
                                                           role == ClanRole::none ? "" : EnumText(role),
                                                           toBackend(accepted), toBackend(rejected), tag);
    // Kept for OnJoinRequestsAnswered, because the backend's answer names only the requests that
    // failed. They are moved last, since the conversion above still reads them. Another call
    // replaces them.
    tempAcceptedRequests = std::move(accepted);
    tempRejectedRequests = std::move(rejected);
}

/// Called when the player's answers to requests to join were sent. Some may have failed, because the users have joined
/// another clan.
void ClanRequests::OnJoinRequestsAnswered(UserRef, ClanRef clan, const std::vector<VXClanMembershipRequest>& failed,
                                          Tag tag)
{
    const Clan record = RecordOf(*clan);
    // Marks each request with its result. If A and B were accepted and the backend lists B as
    // failed, A becomes a member, while B counts as failed and expired, with an expiry time of 0.
    // Rejected requests are marked as replied but never as accepted.
    const auto answer = [&](std::vector<QV_ClanJoinRequest>& requests, bool isAccepted) {
        for (QV_ClanJoinRequest& request : requests) {
            request.bReplied = true;
            request.bFailed = std::ranges::count(failed, request.id, &VXClanMembershipRequest::request_id) > 0;
            request.bAccepted = isAccepted && !request.bFailed;
            // An expiry noted earlier is kept, even if the answer succeeded.
            request.bExpired |= request.bFailed;
            if (request.bFailed) request.expiresAt = 0;
            if (request.bAccepted) record->AddMember(request.user, ClanRole::member);
            // The answered requests are copies, so the result has to be written back into the
            // clan's list. A request that is no longer there is skipped.
            const auto held = std::ranges::find(record->requests.requestList, request.id, &QV_ClanJoinRequest::id);
            if (held != record->requests.requestList.end()) *held = request;
        }
    };
    answer(tempAcceptedRequests, true);
    answer(tempRejectedRequests, false);
    Backend::OnSuccess(tag);
    OnClanRespondJoinRequestsSuccessEvent(tempAcceptedRequests, tempRejectedRequests, tag);
    RefreshClan(false);
    // Accepted and rejected users are both told, so that their games can fetch the outcome.
    if (QV_ChatHandler* chat = m_backend.ConnectedChat())
        for (const auto* requests : {&tempAcceptedRequests, &tempRejectedRequests})
            for (const QV_ClanJoinRequest& request : *requests) chat->SendNotificationRefresh(request.user->userName);
}

// --- Invitations

void ClanRequests::SendClanInvites(const std::vector<User>& users, Tag tag)
{
    if (!IsInClan()) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    VXClan::Users invited;
    for (const User& user : users) invited.push_back(user->GetVXUser());
    // The backend's answer is used without a list of the invited, so the users are remembered
    // here, before the request is sent.
    tempInviteUsers = users;
    m_backend.player->clan->ToBackend()->SendInvites(m_backend.currentPlayerUser, invited, tag);
}

void ClanRequests::GetPendingClanInvites(Tag tag)
{
    // Doesn't ask for membership in a clan, since invitations are also for players who have none.
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        VXClan::ListClanInvites(m_backend.currentPlayerUser, tag);
}

void ClanRequests::ReceiveInvites(const std::vector<VXGroupInvite>& invites, Tag tag)
{
    if (!m_backend.player) return;
    std::vector<QV_ClanInvite> came;
    // Invitations for which no place is returned aren't reported as new. The others are copied
    // from the player's list, so listeners get them as they are stored there.
    for (const VXGroupInvite& invite : invites)
        if (const std::optional<size_t> place = m_backend.player->clanInvites.AddInviteRequest(invite))
            came.push_back(m_backend.player->clanInvites.inviteList[*place]);
    // Runs once, after the whole batch was added, so that it takes all of the new invitations into
    // account.
    m_backend.player->clanInvites.RefreshLatestInviteTimestamp();
    OnGetPendingClanInvitesSuccessEvent(m_backend.player->clanInvites, came, tag);
}

void ClanRequests::PostClanMessage(const Json& message, Tag tag)
{
    // A message without content isn't sent, and no event tells the caller.
    if (!IsInClan() || message.Count() == 0) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->PostMessage(m_backend.currentPlayerUser, message, tag);
}

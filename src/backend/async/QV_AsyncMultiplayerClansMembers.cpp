// Who is in a clan, in which role, and who would like to be. The backend decides who may change that.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/TagMarker.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanRoles.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/scene/Time.h"

#include <algorithm>

namespace Groups = Vantorix::Events::Groups;
using Vantorix::Events::UserProfile;
using ClanEvents = Groups::Clan;

static constexpr int notInAClan = 111111, notInThisClan = 111112; // why somebody who had joined isn't in it

void QV_AsyncMultiplayer::RegisterClanMemberHandlers()
{
    m_backend.Add(ClanEvents::OnClanMemberListRetrieved, this, &QV_AsyncMultiplayer::OnClanMembersListSuccessEvent);
    m_backend.Add(ClanEvents::OnClanMemberListFailed, this, &QV_AsyncMultiplayer::OnClanMembersListFailedEvent);
    m_backend.Add(UserProfile::OnProfileRetrievalFailed, this, [](const VXException& exception, std::string tag) {
        if (TagMarkers::AutoJoinProfile.TakeFrom(tag))
            OnClanAutoJoinedFailureEvent(exception.err_code, exception.err_str, tag);
    });
    m_backend.Add(ClanEvents::OnClanMemberRemoved, this, [this](ClanRef clan, UserRef, UserRef removed, Text tag) {
        const std::string who = removed->UserName();
        if (const Clan his = player && player->IsJoinedToClan(clan->id) ? player->clan : nullptr) {
            his->activities.RemoveGiftingActivities(who, TimeInSeconds());
            his->RemoveMember(who);
        }
        OnSuccess(tag);
        OnRemoveClanMemberSuccessEvent(QV_User::Create(*removed), tag);
        LookAtClanAnew(true);
        if (QV_ChatHandler* chat = ConnectedChat()) chat->SendNotificationRefresh(who);
    });
    ListenForFailure(ClanEvents::OnClanMemberRemovalFailed, OnRemoveClanMemberFailureEvent);

    m_backend.Add(ClanEvents::OnClanMembershipRequestsRetrieved, this, &QV_AsyncMultiplayer::OnJoinRequestsRetrieved);
    ListenForFailure(ClanEvents::OnClanMembershipReqListingFailed, OnClanListJoinRequestsFailureEvent);
    m_backend.Add(ClanEvents::OnClanMembershipsUpdated, this, &QV_AsyncMultiplayer::OnJoinRequestsAnswered);
    ListenForFailure(ClanEvents::OnClanMembershipUpdateFailed, OnClanRespondJoinRequestsFailureEvent);
    m_backend.Add(ClanEvents::OnClanMembershipUpdateFailed, this, &QV_AsyncMultiplayer::RecountRoles);

    m_backend.Add(ClanEvents::OnClanInvitesSent, this, [this](UserRef, ClanRef, Text tag) {
        OnSuccess(tag);
        if (QV_ChatHandler* chat = ConnectedChat())
            for (const User& user : tempInviteUsers) chat->SendInvitesRefresh(user->userName);
        OnClanInviteSentSuccessEvent(std::exchange(tempInviteUsers, {}), tag);
    });
    ListenForFailure(ClanEvents::OnClanInvitesFailed, OnClanInviteSentFailureEvent);
    m_backend.Add(ClanEvents::OnClanInvitesRetrieved, this,
                  [this](UserRef, const std::vector<VXGroupInvite>& invites, Text tag) {
                      OnSuccess(tag);
                      TakeInvites(invites, tag);
                  });
    ListenForFailure(ClanEvents::OnClanInviteListFailed, OnGetPendingClanInvitesFailureEvent);

    m_backend.Add(ClanEvents::OnClanOwnershipTransferred, this, &QV_AsyncMultiplayer::OnOwnershipTransferred);
    ListenForFailure(ClanEvents::OnClanOwnershipTransferFailed, OnClanTransferOwnershipFailureEvent);
    const auto tellRole = [this](auto& event) {
        return [this, &event](ClanRef clan, UserRef member, Text role, Text tag) {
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
    m_backend.Add(ClanEvents::OnClanRolesRetrieved, this, [this](const std::vector<VXClanRole>& roles, Text tag) {
        if (!clanRoles) clanRoles = std::make_shared<QV_ClanRoles>();
        for (const VXClanRole& role : roles) clanRoles->AddRole(role);
        OnSuccess(tag);
    });
    m_backend.Add(ClanEvents::OnClanRoleListFailed, this,
                  [](const VXException& exception, Text tag) { OnFaliure(exception, tag); });
    m_backend.Add(ClanEvents::OnClanMsgPosted, this, [](UserRef, ClanRef, Text tag) {
        OnSuccess(tag);
        OnClanPostMsgSuccessEvent(tag);
    });
    ListenForFailure(ClanEvents::OnClanMsgPostFailed, OnClanPostMsgFailureEvent);
}

/// Others change it, too, and hear of what has just changed.
void QV_AsyncMultiplayer::LookAtClanAnew(bool isOfMembers)
{
    if (isOfMembers) GetClanMembers(true, {});
    FetchNextClanActivities({});
    if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
}

// --- Those in it

void QV_AsyncMultiplayer::GetClanMembers(bool bForced, Text tag)
{
    constexpr double rest = 5.0; // seconds
    if (!IsInClan()) return;
    const double now = Time::RealSinceStart();
    double& asked = player->clan->membersAskedAt;
    if (asked > 0.0 && now - asked < rest && !bForced) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    asked = now;
    player->clan->ToBackend()->ListMembers(tag);
}

void QV_AsyncMultiplayer::GetClanMembers(const Clan& clan, Text tag)
{
    if (clan && clan == PlayersClan()) return GetClanMembers(false, tag);
    if (clan) GetClanInfo(clan->id, true, tag);
}

void QV_AsyncMultiplayer::OnClanMembersListSuccessEvent(ClanRef clan, const ClanMembers& members, Text sent)
{
    std::string tag = sent;
    const bool hasJustJoined = TagMarkers::AutoJoinProfile.TakeFrom(tag);
    const bool isPartOfInfo = TagMarkers::ClanInfoWithMembers.TakeFrom(tag);
    const bool isSecondLook = TagMarkers::ForceResetClan.TakeFrom(tag);
    const Clan record = RecordOf(*clan);
    const bool isHis = player && record == player->clan;
    const auto owner = std::ranges::find(members, "owner", &ClanMembers::value_type::second);
    if (owner != members.end()) record->owner = QV_User::Create(*owner->first);
    record->CopyMembersFrom(members);
    OnSuccess(tag);
    if (isHis) {
        player->UpdateClanRole();
        if (!record->HasMember(userName))
            OnMissing(isSecondLook, hasJustJoined, tag);
        else if (hasJustJoined)
            OnAutoJoined(tag);
    }
    OnClanListMembersSuccessEvent(record, tag);
    if (isPartOfInfo) OnClanInfoSuccessEvent(record, tag);
}

/// The list may be older than his membership: his profile tells, and another list. What still makes no sense then is
/// set right at the backend.
void QV_AsyncMultiplayer::OnMissing(bool isSecondLook, bool hasJustJoined, Text tag)
{
    const std::string marked = hasJustJoined ? TagMarkers::AutoJoinProfile.Before(tag) : "";
    if (!isSecondLook) return GetProfile({}, TagMarkers::ForceResetClan.Before(marked));
    ForceResetClanMembership({});
    if (hasJustJoined) OnClanAutoJoinedFailureEvent(notInThisClan, "Player Is Not Part This Clan", tag);
}

/// His profile has come, whose tag says why it was asked for.
void QV_AsyncMultiplayer::LookAtMembers(bool isSecondLook, bool hasJustJoined, Text tag)
{
    if (hasJustJoined && !player->HasJoinedClan())
        return OnClanAutoJoinedFailureEvent(notInAClan, "Player Is Not Part Of Any Clan", tag);
    const std::string marked = hasJustJoined ? TagMarkers::AutoJoinProfile.Before(tag) : tag;
    if (isSecondLook || hasJustJoined)
        GetClanMembers(true, isSecondLook ? TagMarkers::ForceResetClan.Before(marked) : marked);
}

void QV_AsyncMultiplayer::OnAutoJoined(Text tag)
{
    const Clan clan = player->clan;
    BeginInClan(tag);
    OnClanAutoJoinedSuccessEvent(clan, tag);
}

/// His profile names the clan already, with or without its members.
void QV_AsyncMultiplayer::OnClanMembersListFailedEvent(const VXException& exception, Text sent)
{
    const bool hasJustJoined = TagMarkers::AutoJoinProfile.IsIn(sent);
    const bool isPartOfInfo = TagMarkers::ClanInfoWithMembers.IsIn(sent);
    const std::string tag = ResetOnError(sent);
    if (PlayersClan()) player->clan->membersAskedAt = 0.0;
    OnFaliure(exception, tag);
    if (hasJustJoined && IsInClan()) OnAutoJoined(tag);
    OnClanListMembersFailureEvent(exception.err_code, exception.err_str, tag);
    if (isPartOfInfo) OnClanInfoFailureEvent(exception.err_code, exception.err_str, tag);
}

void QV_AsyncMultiplayer::RemoveClanMember(Text uName, Text tag)
{
    const User member = IsInClan() ? player->clan->GetMember(uName) : nullptr;
    if (!member) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->RemoveMember(currentPlayerUser, member->GetVXUser(), tag);
}

// --- Their roles

/// Null where he is in none that the game knows.
QV_AsyncMultiplayer::User QV_AsyncMultiplayer::GiveRole(const VXClan& clan, const VXUser& user,
                                                        std::optional<ClanRole> role)
{
    const bool isHis = player && player->IsJoinedToClan(clan.id);
    const std::shared_ptr<QV_User> member = isHis ? player->clan->GetMember(user.UserName()) : nullptr;
    if (!member || !role) return member;
    member->clanRole = *role;
    member->bIsClanOwner = *role == ClanRole::owner;
    player->UpdateClanRole();
    return member;
}

void QV_AsyncMultiplayer::PromoteClanMember(Text uName, ClanRole role, Text tag) { ChangeRole(uName, role, true, tag); }
void QV_AsyncMultiplayer::DemoteClanMember(Text uName, ClanRole role, Text tag) { ChangeRole(uName, role, false, tag); }

void QV_AsyncMultiplayer::ChangeRole(Text uName, ClanRole role, bool isPromotion, Text tag)
{
    const User member = IsInClan() ? player->clan->GetMember(uName) : nullptr;
    if (!member || role == ClanRole::none || role == member->clanRole) return;
    const auto change = isPromotion ? &VXClan::PromoteMember : &VXClan::DemoteMember;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        (*player->clan->ToBackend().*change)(*currentPlayerUser, member->GetVXUser(), EnumText(role), tag);
}

void QV_AsyncMultiplayer::TransferClanOwnership(Text uName, ClanRole oldOwnersRole, Text tag)
{
    const User member = IsInClan() && player->bIsClanOwner ? player->clan->GetMember(uName) : nullptr;
    if (!member) return;
    const std::string role = oldOwnersRole == ClanRole::none ? "" : EnumText(oldOwnersRole);
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->TransferOwnership(currentPlayerUser, member->GetVXUser(), role,
                                                     tag + TagMarkers::OldOwnersRole.Before(role));
}

void QV_AsyncMultiplayer::OnOwnershipTransferred(ClanRef clan, UserRef before, UserRef now, Text sent)
{
    std::string tag = sent;
    const std::string role = TagMarkers::OldOwnersRole.CutFrom(tag);
    if (player && player->IsJoinedToClan(clan->id)) player->clan->owner = QV_User::Create(*now);
    m_membership.CopyFrom(clan);
    GiveRole(*clan, *before, EnumFrom<ClanRole>(role).value_or(ClanRole::member));
    const User owner = GiveRole(*clan, *now, ClanRole::owner);
    OnSuccess(tag);
    OnClanTransferOwnershipSuccessEvent(owner, tag);
    LookAtClanAnew(true);
}

void QV_AsyncMultiplayer::FetchClanRoles(Text tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::ListAvailableRoles(tag);
}

// --- Those who would like to join

void QV_AsyncMultiplayer::GetClanJoinRequests(Text tag)
{
    if (!IsInClan() || player->clan->requests.bIsBusy) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    player->clan->requests.bIsBusy = true;
    player->clan->ToBackend()->ListMembershipRequests(*currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::OnJoinRequestsRetrieved(ClanRef clan, const std::vector<VXClanMembershipRequest>& told,
                                                  Text tag)
{
    OnSuccess(tag);
    const Clan record = RecordOf(*clan);
    QV_ClanJoinRequests& requests = record->requests;
    std::vector<QV_ClanJoinRequest> added;
    for (const VXClanMembershipRequest& request : told) {
        const std::string who = request.user->UserName();
        if (IsMatched(who) || record->HasMember(who)) continue;
        const auto [place, isNew] = requests.AddRequest(request);
        if (isNew) added.push_back(requests.requestList[place]);
    }
    requests.lastTimeStamp = TimeInSeconds();
    requests.bIsBusy = false;
    OnClanListJoinRequestsSuccessEvent(requests, added, tag);
}

void QV_AsyncMultiplayer::RespondClanJoinRequests(ClanRole role, std::vector<QV_ClanJoinRequest> accepted,
                                                  std::vector<QV_ClanJoinRequest> rejected, Text tag)
{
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
    tempAcceptedRequests = std::move(accepted);
    tempRejectedRequests = std::move(rejected);
}

/// Some may have been refused: whoever asked is in another clan meanwhile.
void QV_AsyncMultiplayer::OnJoinRequestsAnswered(UserRef, ClanRef clan,
                                                 const std::vector<VXClanMembershipRequest>& failed, Text tag)
{
    const Clan record = RecordOf(*clan);
    const auto answer = [&](std::vector<QV_ClanJoinRequest>& requests, bool isAccepted) {
        for (QV_ClanJoinRequest& request : requests) {
            request.bReplied = true;
            request.bFailed = std::ranges::count(failed, request.id, &VXClanMembershipRequest::request_id) > 0;
            request.bAccepted = isAccepted && !request.bFailed;
            request.bExpired |= request.bFailed;
            if (request.bFailed) request.expiresAt = 0;
            if (request.bAccepted) record->AddMember(request.user, ClanRole::member);
            const auto held = std::ranges::find(record->requests.requestList, request.id, &QV_ClanJoinRequest::id);
            if (held != record->requests.requestList.end()) *held = request;
        }
    };
    answer(tempAcceptedRequests, true);
    answer(tempRejectedRequests, false);
    OnSuccess(tag);
    OnClanRespondJoinRequestsSuccessEvent(tempAcceptedRequests, tempRejectedRequests, tag);
    LookAtClanAnew(false);
    if (QV_ChatHandler* chat = ConnectedChat())
        for (const auto* requests : {&tempAcceptedRequests, &tempRejectedRequests})
            for (const QV_ClanJoinRequest& request : *requests) chat->SendNotificationRefresh(request.user->userName);
}

// --- Those whom it would like to have

void QV_AsyncMultiplayer::SendClanInvites(const std::vector<User>& users, Text tag)
{
    if (!IsInClan()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    VXClan::Users invited;
    for (const User& user : users) invited.push_back(user->GetVXUser());
    tempInviteUsers = users;
    player->clan->ToBackend()->SendInvites(currentPlayerUser, invited, tag);
}

void QV_AsyncMultiplayer::GetPendingClanInvites(Text tag)
{
    if (!CanAskClans()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXClan::ListClanInvites(currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::TakeInvites(const std::vector<VXGroupInvite>& invites, Text tag)
{
    if (!player) return;
    std::vector<QV_ClanInvite> came;
    for (const VXGroupInvite& invite : invites)
        if (const std::optional<size_t> place = player->clanInvites.AddInviteRequest(invite))
            came.push_back(player->clanInvites.inviteList[*place]);
    player->clanInvites.RefreshLatestInviteTimestamp();
    OnGetPendingClanInvitesSuccessEvent(player->clanInvites, came, tag);
}

void QV_AsyncMultiplayer::PostClanMessage(const Json& message, Text tag)
{
    if (!IsInClan() || message.Count() == 0) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->PostMessage(currentPlayerUser, message, tag);
}

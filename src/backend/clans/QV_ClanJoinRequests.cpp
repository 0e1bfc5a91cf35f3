/*
 * Converts requests to join the clan from and to the backend's form, and keeps them in a list with
 * one entry for each request id. Entries are marked rather than erased when a user has joined, so
 * indices from AddRequest stay right until the list is emptied.
 */
#include "backend/clans/QV_ClanJoinRequests.h"

#include "backend/QV_User.h"
#include "backend/client/groups/ClanRecords.h"

#include <algorithm>

void QV_ClanJoinRequest::CopyFrom(const VXClanMembershipRequest& request)
{
    id = request.request_id;
    user = QV_User::Create(*request.user);
    expiresAt = request.expiry_time ? request.expiry_time->UnixSeconds() : never;
    // Doesn't look at the clock: a request without an expiry time gets `never` and is open, and
    // only a time below 1 counts as expired.
    bExpired = expiresAt < 1;
}

VXClanMembershipRequest QV_ClanJoinRequest::ToBackend() const
{
    return {.request_id = id, .user = user->GetVXUser(), .expiry_time = {}, .extra_data = {}};
}

std::pair<size_t, bool> QV_ClanJoinRequests::AddRequest(const VXClanMembershipRequest& request)
{
    auto known = std::ranges::find(requestList, request.request_id, &QV_ClanJoinRequest::id);
    const bool isNew = known == requestList.end();
    if (isNew) known = requestList.emplace(known);
    // Leaves bReplied and bAccepted as they are, so an update doesn't reopen an answered request.
    known->CopyFrom(request);
    return {known - requestList.begin(), isNew};
}

bool QV_ClanJoinRequests::IsJoiningRequestPresent(const std::string& uName) const
{
    // Also finds requests that are already answered, since they stay in the list.
    return std::ranges::any_of(requestList,
                               [&](const QV_ClanJoinRequest& request) { return request.user->IsMatched(uName); });
}

void QV_ClanJoinRequests::RemoveRequests(const std::string& uName)
{
    for (QV_ClanJoinRequest& request : requestList) {
        if (!request.user->IsMatched(uName)) continue;
        request.bExpired = request.bReplied = true;
        request.expiresAt = 0;
    }
}

int QV_ClanJoinRequests::PendingReplies() const
{
    return static_cast<int>(std::ranges::count(requestList, false, &QV_ClanJoinRequest::bReplied));
}

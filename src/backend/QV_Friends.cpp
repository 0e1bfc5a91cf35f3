/*
 * Merges friends into a list by id, and converts friend requests from and to the backend's form.
 * UpdateFriendList starts the paging and RequestPage asks for the page at which m_pages stands;
 * RequestNextPage, told how many friends came, decides whether to go on. Replies aren't handled
 * here.
 */
#include "backend/QV_Friends.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/VXFriend.h"

#include <algorithm>

QV_Friend QV_Friend::Create(const VXFriend& known)
{
    const auto source = known.attrs.find("src");
    return {.id = known.id,
            .source = source == known.attrs.end() ? "" : source->second,
            .status =
                known.status == VXFriendStatus::REGISTERED ? QV_Friend_Status::Playing : QV_Friend_Status::NonPlaying,
            .user = known.user ? QV_User::Create(*known.user) : nullptr};
}

bool QV_Friends::IsFriend(const std::string& userName) const
{
    return std::ranges::any_of(friendList,
                               [&](const QV_Friend& one) { return one.user && one.user->IsMatched(userName); });
}

size_t QV_Friends::AddFriend(QV_Friend one)
{
    auto known = std::ranges::find(friendList, one.id, &QV_Friend::id);
    // Makes room with an empty entry at the end. The iterator that emplace returns must be used
    // from here on, since growth of the vector invalidates the old one.
    if (known == friendList.end()) known = friendList.emplace(known);
    *known = std::move(one);
    return static_cast<size_t>(known - friendList.begin());
}

void QV_Friends::UpdateFriendList(QV_Friend_Status status)
{
    // A repeated call doesn't disturb a fetch that is under way, but a different status begins
    // anew.
    if (m_pages.IsRunning() && status == friendStatus) return;
    friendStatus = status;
    m_pages.Begin();
    RequestPage();
}

void QV_Friends::RequestNextPage(size_t count)
{
    if (m_pages.BeginNextPage(count)) RequestPage();
}

void QV_Friends::RequestPage() const
{
    QV_AsyncMultiplayer::Instance()->friends.GetFriendList(friendStatus, m_pages.Start(), m_pages.Size(), "");
}

QV_FriendRequest QV_FriendRequest::Create(const VXFriendRequest& request)
{
    return {.id = request.req_id,
            .user = QV_User::Create(*request.sender),
            .expiresAt = request.expiry ? request.expiry->UnixSeconds() : 0};
}

VXFriendRequest QV_FriendRequest::ToBackend() const
{
    return {.req_id = id, .sender = user->GetVXUser(), .expiry = {}};
}

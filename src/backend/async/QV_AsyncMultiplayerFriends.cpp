// The player's friends, and what users ask each other for.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXFriend.h"
#include "backend/client/VXGifts.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

#include <algorithm>

using Vantorix::Events::Gifts;
using Vantorix::Events::Social;

/// Adds and returns the requests that weren't known. Requests by the player are left out.
template <class T, class Backends>
static std::vector<T> AddNew(std::vector<T>& known, const std::vector<Backends>& told)
{
    // The known list grows inside the loop, so a request that comes twice in one answer is added
    // once. With "a" known and "a", "b", "b" told, just one "b" is returned and the known list
    // ends as "a", "b".
    std::vector<T> added;
    for (const Backends& one : told) {
        T request = T::Create(one);
        const bool isKnown = std::ranges::find(known, request.id, &T::id) != known.end();
        if (isKnown || QV_AsyncMultiplayer::IsMatched(request.user->userName)) continue;
        // The copy has to come before the move below, which leaves the local request without its
        // contents.
        added.push_back(request);
        known.push_back(std::move(request));
    }
    return added;
}

// Links the backend's social events to this class's own events. The methods further down only send
// requests; what the servers answer arrives here, told apart by the tag.
void QV_AsyncMultiplayer::RegisterFriendHandlers()
{
    m_backend.Add(Social::OnFriendListRetrieved, this, [this](const std::vector<VXFriend>& friends, Tag tag) {
        OnSuccess(tag);
        if (!player) return;
        for (const VXFriend& one : friends) player->friends.AddFriend(QV_Friend::Create(one));
        OnGetFriendListSuccessEvent(player->friends, tag);
        // This takes the length of the page just received, not of the whole list, and it runs
        // after the event, so listeners have been called with this page before the list goes on.
        player->friends.GoOnAfter(friends.size());
    });
    // This handler just ends the paging. The failure itself is passed on by the separate listener
    // below.
    m_backend.Add(Social::OnFriendListRetrievalFailed, this, [this](const VXException&, Text) {
        if (player) player->friends.StopAutoUpdate();
    });
    ListenForFailure(Social::OnFriendListRetrievalFailed, OnGetFriendListFailureEvent);
    m_backend.Add(Social::OnFriendRequestsSent, this, [](int64_t found, Tag tag) {
        OnSuccess(tag);
        OnSendFriendRequestsSuccessEvent(found, tag);
    });
    ListenForFailure(Social::OnFriendRequestSendFailed, OnSendFriendRequestsFailureEvent);
    // The event carries the newly found requests alone and is raised even when there are none, so
    // whoever asked gets an answer. TakeRequests differs: it stays silent without news.
    m_backend.Add(Social::OnFriendRequestsRetrieved, this,
                  [this](const std::vector<VXFriendRequest>& requests, Tag tag) {
                      OnSuccess(tag);
                      if (player) OnGetPendingFriendRequestsSuccessEvent(AddNew(player->friendRequests, requests), tag);
                  });
    ListenForFailure(Social::OnFriendRequestRetrievalFailed, OnGetPendingFriendRequestsFailureEvent);
    m_backend.Add(Social::OnFriendRequestReplied, this, [](Tag tag) {
        OnSuccess(tag);
        OnReplyFriendRequestSuccessEvent(tag);
    });
    ListenForFailure(Social::OnFriendRequestReplyFailed, OnReplyFriendRequestFailureEvent);

    RegisterGiftHandlers();
    // After a failure, lists in pages may be requested again.
    for (auto* failure : {&OnServerErrorEvent, &OnNetworkFailureEvent})
        m_backend.Add(*failure, this, [this](int, Text, Text) {
            if (!player) return;
            player->friends.StopAutoUpdate();
            player->giftRequests.pages.Stop();
        });
}

// --- Gifts

void QV_AsyncMultiplayer::RegisterGiftHandlers()
{
    // This runs for requests from any caller of AskForGift. Handing the new request to listeners
    // is left to the callback that SendGiftRequests hangs on its tag.
    m_backend.Add(Gifts::OnNewGiftRequestSuccess, this, [this](const VXGiftRequest&, const Json&, Tag tag) {
        OnSuccess(tag);
        if (player) TellClanOfGift();
    });
    m_backend.Add(Gifts::OnListGiftsSuccess, this, [this](const std::vector<VXGiftRequest>& requests, Tag tag) {
        OnSuccess(tag);
        if (!player) return;
        QV_GiftRequests& held = player->giftRequests;
        const auto added = AddNew(held.requestList, requests);
        // Paging counts what the server sent, not what was new: a page of 20 with 18 known
        // requests still counts as 20. The next page is asked for under the same tag, so its
        // answer comes back to this handler and the same listeners.
        if (held.pages.GoOnAfter(requests.size())) GetPendingGiftRequests(held.pages.Start(), held.pages.Size(), tag);
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    });
    m_backend.Add(Gifts::OnListGiftsFailed, this, [this](const VXException&, Text) {
        if (player) player->giftRequests.pages.Stop();
    });
    ListenForFailure(Gifts::OnListGiftsFailed, OnGetPendingGiftRequestsFailureEvent);
    m_backend.Add(Gifts::OnGiftReplySuccess, this,
                  [this](const VXGiftRequest&, bool accepted, const auto&, const Json&, Tag tag) {
                      OnSuccess(tag);
                      // the servers have taken the item from the player's inventory
                      if (player && accepted) LoadUserInventory({});
                  });
}

/// Tells the clan that the servers have put the player's request into its feed.
void QV_AsyncMultiplayer::TellClanOfGift()
{
    FetchNextClanActivities({});
    // Without a connected chat, just the player's own feed is fetched again.
    if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
}

// Sorts pushed messages into friend requests, gift requests and gifts, then raises at most one
// event for each kind of request. The player must be set before the call, because it is used here
// directly.
void QV_AsyncMultiplayer::TakeRequests(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    std::vector<VXFriendRequest> friends;
    std::vector<VXGiftRequest> requests;
    bool hasGift = false;
    for (const VXNotificationMessage& message : messages) {
        // The pointer form of any_cast gives null for another type instead of throwing, so
        // messages of other kinds fall through both casts and are skipped.
        if (const auto* one = std::any_cast<VXFriendRequest>(&message.data)) friends.push_back(*one);
        const auto* gift = std::any_cast<VXGiftRequest>(&message.data);
        if (!gift || IsMatched(*gift->sender)) continue;
        // A reply is a gift that has been sent to the player and goes to the gifts at once. Other
        // directions are requests still to be answered, which are collected so that AddNew can
        // drop the known ones.
        const bool isSent = gift->dir == VXGiftRequestDirection::GIFT_REPLY;
        isSent ? player->gifts.AddGift(*gift) : requests.push_back(*gift);
        hasGift |= isSent;
    }
    if (const auto added = AddNew(player->friendRequests, friends); !added.empty())
        OnGetPendingFriendRequestsSuccessEvent(added, tag);
    if (const auto added = AddNew(player->giftRequests.requestList, requests); !added.empty())
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    // One reload covers the whole batch, however many gifts it held.
    if (hasGift) LoadUserInventory({});
}

void QV_AsyncMultiplayer::SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds,
                                           Tag tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled) return;
    // The callback runs after this method has returned, so it keeps its own copy of the tag.
    const auto take = [tag = tag](const VXGiftRequest& request, const Json&) {
        OnSendGiftRequestsSuccessEvent(QV_GiftRequest::Create(request), tag);
    };
    // The callbacks are tied to this one request through its tag, so they don't have to be
    // registered for the class.
    AskForGift(giftData, from, expirySeconds,
               tag.When(Gifts::OnNewGiftRequestSuccess, take)
                   .When(Gifts::OnNewGiftRequestFailed, Failing(OnSendGiftRequestsFailureEvent, tag)));
}

void QV_AsyncMultiplayer::AskForGift(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag)
{
    // The two enums are matched by name, in upper case. A value without a namesake on the
    // backend's side gives no target, and then nothing is sent. New values must therefore be named
    // alike in both.
    const auto target = EnumFrom<VXGiftRequestTarget>(::Text::ToUpper(EnumText(from)));
    if (!HasPlayer() || giftData.customData.Count() == 0 || !target) return;
    // Being declared in the condition, the gate lives until the end of the statement and so is
    // held during the call. If the check refuses, nothing is sent. The other requests use the same
    // pattern.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXGiftRequest::Create(currentPlayerUser, *target, {}, {giftData.ToBackend()}, expirySeconds, tag);
}

// Answers a gift request and marks the held entry when the server has confirmed, whereas
// ReplyFriendRequest marks its request on sending.
void QV_AsyncMultiplayer::ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Tag tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled || !HasPlayer() || request.giftData.customData.Count() == 0) return;
    const VXGiftRequest answered = request.ToBackend();
    const auto take = [this, accept, tag = tag](const VXGiftRequest& replied, bool, const auto&, const Json&) {
        auto& held = player->giftRequests.requestList;
        // The entry is looked up by id when the answer arrives. A pointer taken before sending
        // could dangle by then, since AddNew may have made the vector grow and move.
        const auto its = std::ranges::find(held, replied.request_id, &QV_GiftRequest::id);
        if (its != held.end()) {
            its->bAccepted = accept;
            its->bReplied = true;
        }
        // Listeners get null if the request isn't in the list. Otherwise the pointer leads into
        // the vector and holds only until the list changes.
        OnReplyGiftRequestSuccessEvent(its == held.end() ? nullptr : &*its, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        (void)answered.Reply(*currentPlayerUser, answered.items, accept,
                             tag.When(Gifts::OnGiftReplySuccess, Bind(this, take))
                                 .When(Gifts::OnGiftReplyFailed, Failing(OnReplyGiftRequestFailureEvent, tag)));
}

// Asks for one page. The handler of OnListGiftsSuccess calls this again for the following pages,
// so a limit below 1 or a negative start ends the paging here.
void QV_AsyncMultiplayer::GetPendingGiftRequests(int startIndex, int limit, Tag tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled || !HasPlayer() || limit < 1 || startIndex < 0) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->ListGiftRequests(startIndex, limit, SortOrder::SORT_ASC, tag);
}

// --- Friends

void QV_AsyncMultiplayer::GetFriendList(QV_Friend_Status status, int startIndex, int limit, Tag tag)
{
    if (!HasPlayer()) return;
    // Any status other than the two named ones asks for all friends.
    const SocialFilterMode filter = status == QV_Friend_Status::Playing      ? SocialFilterMode::REGISTERED
                                    : status == QV_Friend_Status::NonPlaying ? SocialFilterMode::UNREGISTERED
                                                                             : SocialFilterMode::ALL;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->FetchFriends(filter, startIndex, limit, tag);
}

// The player is taken out of the list first. If nobody else is left, no request is sent and no
// event follows.
void QV_AsyncMultiplayer::SendFriendRequests(const std::vector<User>& users, Tag tag)
{
    VXUser::Users asked;
    for (const User& user : users)
        if (!IsMatched(user->userName)) asked.push_back(user->GetVXUser());
    if (!HasPlayer() || asked.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->SendFriendRequests(asked, tag);
}

// The answer goes through AddNew in the handler, so asking repeatedly doesn't fill the list with
// duplicates.
void QV_AsyncMultiplayer::GetPendingFriendRequests(Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->ListFriendRequests(tag);
}

// Changes the caller's own request object. The flags tell that an answer was sent, not that the
// server has accepted it; that is told by the reply events.
void QV_AsyncMultiplayer::ReplyFriendRequest(QV_FriendRequest& request, bool accept, Tag tag)
{
    if (!HasPlayer() || request.id.empty()) return;
    // The gate is a named local here, so that it lasts until the flags are set, and a refused call
    // leaves them as they were.
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    currentPlayerUser->FriendRequestReply(request.ToBackend(), accept, tag);
    request.bAccepted = accept;
    request.bReplied = true;
}

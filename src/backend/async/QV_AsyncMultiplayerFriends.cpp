// The player's friends, and what users ask each other for.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/TagMarker.h"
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

/// Those that weren't known. The player's own aren't for him.
template <class T, class Backends>
static std::vector<T> AddNew(std::vector<T>& known, const std::vector<Backends>& told)
{
    std::vector<T> added;
    for (const Backends& one : told) {
        T request = T::Create(one);
        const bool isKnown = std::ranges::find(known, request.id, &T::id) != known.end();
        if (isKnown || QV_AsyncMultiplayer::IsMatched(request.user->userName)) continue;
        added.push_back(request);
        known.push_back(std::move(request));
    }
    return added;
}

void QV_AsyncMultiplayer::RegisterFriendHandlers()
{
    m_backend.Add(Social::OnFriendListRetrieved, this, [this](const std::vector<VXFriend>& friends, Text tag) {
        OnSuccess(tag);
        if (!player) return;
        for (const VXFriend& one : friends) player->friends.AddFriend(QV_Friend::Create(one));
        OnGetFriendListSuccessEvent(player->friends, tag);
        player->friends.GoOnAfter(friends.size());
    });
    m_backend.Add(Social::OnFriendListRetrievalFailed, this, [this](const VXException&, Text) {
        if (player) player->friends.StopAutoUpdate();
    });
    ListenForFailure(Social::OnFriendListRetrievalFailed, OnGetFriendListFailureEvent);
    m_backend.Add(Social::OnFriendRequestsSent, this, [](int64_t found, Text tag) {
        OnSuccess(tag);
        OnSendFriendRequestsSuccessEvent(found, tag);
    });
    ListenForFailure(Social::OnFriendRequestSendFailed, OnSendFriendRequestsFailureEvent);
    m_backend.Add(Social::OnFriendRequestsRetrieved, this,
                  [this](const std::vector<VXFriendRequest>& requests, Text tag) {
                      OnSuccess(tag);
                      if (player) OnGetPendingFriendRequestsSuccessEvent(AddNew(player->friendRequests, requests), tag);
                  });
    ListenForFailure(Social::OnFriendRequestRetrievalFailed, OnGetPendingFriendRequestsFailureEvent);
    m_backend.Add(Social::OnFriendRequestReplied, this, [](Text tag) {
        OnSuccess(tag);
        OnReplyFriendRequestSuccessEvent(tag);
    });
    ListenForFailure(Social::OnFriendRequestReplyFailed, OnReplyFriendRequestFailureEvent);

    RegisterGiftHandlers();
    // Lists that come in pages may be asked for anew.
    for (auto* failure : {&OnServerErrorEvent, &OnNetworkFailureEvent})
        m_backend.Add(*failure, this, [this](int, Text, Text) {
            if (!player) return;
            player->friends.StopAutoUpdate();
            player->giftRequests.pages.Stop();
        });
}

// --- Gifts

/// A tag may tell that it's for an item that a clan is asked for: others hear of that.
static void RaiseFailure(const VXException& exception, std::string tag, QV_AsyncMultiplayer::Failure& ofItem,
                         QV_AsyncMultiplayer::Failure& ofGift)
{
    const bool isForItem = TagMarkers::ItemRequest.TakeFrom(tag);
    (isForItem ? ofItem : ofGift)(exception.err_code, exception.err_str, tag);
}

static QV_Item ItemOf(const VXGiftRequest& request, const QV_GlobalInventory& catalogue)
{
    const Json data = QV_GiftData(request).customData;
    const std::string& id = data["item"].Text();
    return {.name = catalogue.GetItemName(id), .quantity = data["quantity"].Int64(), .id = id};
}

void QV_AsyncMultiplayer::RegisterGiftHandlers()
{
    m_backend.Add(Gifts::OnNewGiftRequestSuccess, this,
                  [this](const VXGiftRequest& request, const Json&, std::string tag) {
                      const bool isForItem = TagMarkers::ItemRequest.TakeFrom(tag);
                      OnSuccess(tag);
                      if (!player) return;
                      if (isForItem)
                          OnSendItemRequestsSuccessEvent(ItemOf(request, *globalInv), tag);
                      else
                          OnSendGiftRequestsSuccessEvent(QV_GiftRequest::Create(request), tag);
                      TellClanOfGift();
                  });
    m_backend.Add(Gifts::OnNewGiftRequestFailed, this, [](const VXException& exception, Text tag) {
        OnFaliure(exception, tag);
        RaiseFailure(exception, tag, OnSendItemRequestsFailureEvent, OnSendGiftRequestsFailureEvent);
    });
    m_backend.Add(Gifts::OnListGiftsSuccess, this, [this](const std::vector<VXGiftRequest>& requests, Text tag) {
        OnSuccess(tag);
        if (!player) return;
        QV_GiftRequests& held = player->giftRequests;
        const auto added = AddNew(held.requestList, requests);
        if (held.pages.GoOnAfter(requests.size())) GetPendingGiftRequests(held.pages.Start(), held.pages.Size(), tag);
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    });
    m_backend.Add(Gifts::OnListGiftsFailed, this, [this](const VXException&, Text) {
        if (player) player->giftRequests.pages.Stop();
    });
    ListenForFailure(Gifts::OnListGiftsFailed, OnGetPendingGiftRequestsFailureEvent);
    m_backend.Add(Gifts::OnGiftReplySuccess, this,
                  [this](const VXGiftRequest& request, bool accepted, const auto&, const Json&, std::string tag) {
                      const bool isForItem = TagMarkers::ItemRequest.TakeFrom(tag);
                      OnSuccess(tag);
                      if (!player) return;
                      if (accepted) LoadUserInventory({}); // the servers have taken it from there
                      // Whoever gives it tells the clan next, and then its news are asked for.
                      if (isForItem) return OnReplyItemRequestSuccessEvent(ItemOf(request, *globalInv), tag);
                      auto& held = player->giftRequests.requestList;
                      const auto answered = std::ranges::find(held, request.request_id, &QV_GiftRequest::id);
                      if (answered != held.end()) {
                          answered->bAccepted = accepted;
                          answered->bReplied = true;
                      }
                      OnReplyGiftRequestSuccessEvent(answered == held.end() ? nullptr : &*answered, tag);
                  });
    m_backend.Add(Gifts::OnGiftReplyFailed, this, [](const VXException& exception, Text tag) {
        OnFaliure(exception, tag);
        RaiseFailure(exception, tag, OnReplyItemRequestFailureEvent, OnReplyGiftRequestFailureEvent);
    });
}

/// The servers have put into its feed what he asks for.
void QV_AsyncMultiplayer::TellClanOfGift()
{
    FetchNextClanActivities({});
    if (QV_ChatHandler* chat = ConnectedChat()) chat->SendActivityRefresh();
}

void QV_AsyncMultiplayer::TakeRequests(const std::vector<VXNotificationMessage>& messages, Text tag)
{
    std::vector<VXFriendRequest> friends;
    std::vector<VXGiftRequest> requests;
    bool hasGift = false;
    for (const VXNotificationMessage& message : messages) {
        if (const auto* one = std::any_cast<VXFriendRequest>(&message.data)) friends.push_back(*one);
        const auto* gift = std::any_cast<VXGiftRequest>(&message.data);
        if (!gift || IsMatched(*gift->sender)) continue;
        const bool isSent = gift->dir == VXGiftRequestDirection::GIFT_REPLY;
        isSent ? player->gifts.AddGift(*gift) : requests.push_back(*gift);
        hasGift |= isSent;
    }
    if (const auto added = AddNew(player->friendRequests, friends); !added.empty())
        OnGetPendingFriendRequestsSuccessEvent(added, tag);
    if (const auto added = AddNew(player->giftRequests.requestList, requests); !added.empty())
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    if (hasGift) LoadUserInventory({});
}

void QV_AsyncMultiplayer::SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds,
                                           Text tag)
{
    const auto target = EnumFrom<VXGiftRequestTarget>(::Text::ToUpper(EnumText(from)));
    const bool isAllowed = QV_ServerLayer::IsGiftingEnabled || TagMarkers::ItemRequest.IsIn(tag);
    if (!isAllowed || !HasPlayer() || giftData.customData.Count() == 0 || !target) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXGiftRequest::Create(currentPlayerUser, *target, {}, {giftData.ToBackend()}, expirySeconds, tag);
}

void QV_AsyncMultiplayer::ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Text tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled || !HasPlayer() || request.giftData.customData.Count() == 0) return;
    const VXGiftRequest answered = request.ToBackend();
    if (const BusyCount::Gate gate = InitialCheck(tag))
        (void)answered.Reply(*currentPlayerUser, answered.items, accept, tag);
}

void QV_AsyncMultiplayer::GetPendingGiftRequests(int startIndex, int limit, Text tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled || !HasPlayer() || limit < 1 || startIndex < 0) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->ListGiftRequests(startIndex, limit, SortOrder::SORT_ASC, tag);
}

// --- Friends

void QV_AsyncMultiplayer::GetFriendList(QV_Friend_Status status, int startIndex, int limit, Text tag)
{
    if (!HasPlayer()) return;
    const SocialFilterMode filter = status == QV_Friend_Status::Playing      ? SocialFilterMode::REGISTERED
                                    : status == QV_Friend_Status::NonPlaying ? SocialFilterMode::UNREGISTERED
                                                                             : SocialFilterMode::ALL;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->FetchFriends(filter, startIndex, limit, tag);
}

void QV_AsyncMultiplayer::SendFriendRequests(const std::vector<User>& users, Text tag)
{
    VXUser::Users asked;
    for (const User& user : users)
        if (!IsMatched(user->userName)) asked.push_back(user->GetVXUser());
    if (!HasPlayer() || asked.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->SendFriendRequests(asked, tag);
}

void QV_AsyncMultiplayer::GetPendingFriendRequests(Text tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) currentPlayerUser->ListFriendRequests(tag);
}

void QV_AsyncMultiplayer::ReplyFriendRequest(QV_FriendRequest& request, bool accept, Text tag)
{
    if (!HasPlayer() || request.id.empty()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    currentPlayerUser->FriendRequestReply(request.ToBackend(), accept, tag);
    request.bAccepted = accept;
    request.bReplied = true;
}

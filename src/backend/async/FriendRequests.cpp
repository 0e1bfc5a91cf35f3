/*
 * Sends the player's requests about friends, gifts and clan items to the backend, and turns the
 * answers into the game's events. Answers take two ways: the handlers that Listen registers once
 * update the player's lists and ask for further pages, while handlers attached to a request's tag
 * raise the event that fits just this request. The second way is needed because gifts and clan
 * items share the same backend answers. Pushed messages pass the same filter for new requests as
 * fetched lists do, so a request that arrives both ways is held once.
 */
#include "backend/async/FriendRequests.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_ClanActivityItemRequested.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXFriend.h"
#include "backend/client/VXGifts.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Vantorix::Events::Gifts;
using Vantorix::Events::Social;

/// Adds the requests from the reply to those that are known, and returns the new ones. The player's own requests are
/// left out.
template <class T, class Backends>
static std::vector<T> AddNew(std::vector<T>& known, const std::vector<Backends>& told)
{
    // The list of known requests grows inside the loop, so a request that stands twice in one
    // reply is added once, too. Example: ids 1 and 2 are known and the reply has 2, 3 and 3; only
    // the first 3 is added and returned.
    std::vector<T> added;
    for (const Backends& one : told) {
        T request = T::Create(one);
        const bool isKnown = std::ranges::find(known, request.id, &T::id) != known.end();
        if (isKnown || Backend::IsMatched(request.user->userName)) continue;
        // The caller gets a copy and the list takes the original, so the copy has to be made
        // before the move.
        added.push_back(request);
        known.push_back(std::move(request));
    }
    return added;
}

// Handlers that touch the player's data check for the player again, because an answer comes later
// than the check made when the request was sent.
void FriendRequests::Listen(Connections& listening)
{
    listening.Add(Social::OnFriendListRetrieved, &m_backend, [this](const std::vector<VXFriend>& friends, Tag tag) {
        Backend::OnSuccess(tag);
        if (!m_backend.player) return;
        for (const VXFriend& one : friends) m_backend.player->friends.AddFriend(QV_Friend::Create(one));
        OnGetFriendListSuccessEvent(m_backend.player->friends, tag);
        // The paging gets the size of the whole reply, not the number of friends that were new.
        // This comes after the event, so listeners are told of this page before the next one is
        // asked for.
        m_backend.player->friends.RequestNextPage(friends.size());
    });
    // Only ends the automatic paging. The game's failure event is raised by the handler that is
    // registered next for the same answer.
    listening.Add(Social::OnFriendListRetrievalFailed, &m_backend, [this](const VXException&, Text) {
        if (m_backend.player) m_backend.player->friends.StopAutoUpdate();
    });
    m_backend.ListenForFailure(Social::OnFriendListRetrievalFailed, OnGetFriendListFailureEvent);
    listening.Add(Social::OnFriendRequestsSent, &m_backend, [](int64_t found, Tag tag) {
        Backend::OnSuccess(tag);
        OnSendFriendRequestsSuccessEvent(found, tag);
    });
    m_backend.ListenForFailure(Social::OnFriendRequestSendFailed, OnSendFriendRequestsFailureEvent);
    listening.Add(
        Social::OnFriendRequestsRetrieved, &m_backend, [this](const std::vector<VXFriendRequest>& requests, Tag tag) {
            Backend::OnSuccess(tag);
            // Raised even with an empty list, if all requests were known already, so that whoever
            // asked gets an answer. ReceiveMessages stays silent in that case, as nobody has
            // asked.
            if (m_backend.player)
                OnGetPendingFriendRequestsSuccessEvent(AddNew(m_backend.player->friendRequests, requests), tag);
        });
    m_backend.ListenForFailure(Social::OnFriendRequestRetrievalFailed, OnGetPendingFriendRequestsFailureEvent);
    listening.Add(Social::OnFriendRequestReplied, &m_backend, [](Tag tag) {
        Backend::OnSuccess(tag);
        OnReplyFriendRequestSuccessEvent(tag);
    });
    m_backend.ListenForFailure(Social::OnFriendRequestReplyFailed, OnReplyFriendRequestFailureEvent);

    ListenForGifts(listening);
    // after a failure, the lists of friends and gifts may be requested again
    for (auto* failure : {&OnServerErrorEvent, &OnNetworkFailureEvent})
        listening.Add(*failure, &m_backend, [this](int, Text, Text) {
            if (!m_backend.player) return;
            m_backend.player->friends.StopAutoUpdate();
            m_backend.player->giftRequests.pages.Stop();
        });
}

// --- Gifts

void FriendRequests::ListenForGifts(Connections& listening)
{
    // Raises no success event: the handlers that SendGiftRequests and SendItemRequests attach to
    // their tags do that, each with its own event. Here stands only what both kinds have in
    // common.
    listening.Add(Gifts::OnNewGiftRequestSuccess, &m_backend, [this](const VXGiftRequest&, const Json&, Tag tag) {
        Backend::OnSuccess(tag);
        if (m_backend.player) NotifyClanOfGift();
    });
    listening.Add(Gifts::OnListGiftsSuccess, &m_backend, [this](const std::vector<VXGiftRequest>& requests, Tag tag) {
        Backend::OnSuccess(tag);
        if (!m_backend.player) return;
        QV_GiftRequests& held = m_backend.player->giftRequests;
        const auto added = AddNew(held.requestList, requests);
        // The size of the whole reply decides about a next page, because the new requests alone
        // would make a full page look short. Example: of 20 requests 18 are known; 20 is passed,
        // not 2. The next page is asked for with the same tag, so one request by the game can
        // raise the success event once per page.
        if (held.pages.BeginNextPage(requests.size()))
            GetPendingGiftRequests(held.pages.Start(), held.pages.Size(), tag);
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    });
    listening.Add(Gifts::OnListGiftsFailed, &m_backend, [this](const VXException&, Text) {
        if (m_backend.player) m_backend.player->giftRequests.pages.Stop();
    });
    m_backend.ListenForFailure(Gifts::OnListGiftsFailed, OnGetPendingGiftRequestsFailureEvent);
    listening.Add(Gifts::OnGiftReplySuccess, &m_backend,
                  [this](const VXGiftRequest&, bool accepted, const auto&, const Json&, Tag tag) {
                      Backend::OnSuccess(tag);
                      // the servers have taken the item from the player's inventory
                      if (m_backend.player && accepted) m_backend.LoadUserInventory({});
                  });
}

/// Called when the player has asked the clan for an item. The servers have put this request into the clan's feed:
/// fetches the feed, and lets the other members' games fetch it, too.
void FriendRequests::NotifyClanOfGift()
{
    // Without a connected chat, only this game's feed is fetched, and the others aren't told.
    m_backend.clanFeed.FetchNextClanActivities({});
    if (QV_ChatHandler* chat = m_backend.ConnectedChat()) chat->SendActivityRefresh();
}

// Sorts the pushed messages into friend requests, gift requests and gifts that have arrived;
// messages with other data are skipped. The player must exist, as the lists are used without a
// check.
void FriendRequests::ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    std::vector<VXFriendRequest> friends;
    std::vector<VXGiftRequest> requests;
    bool hasGift = false;
    for (const VXNotificationMessage& message : messages) {
        if (const auto* one = std::any_cast<VXFriendRequest>(&message.data)) friends.push_back(*one);
        const auto* gift = std::any_cast<VXGiftRequest>(&message.data);
        // The player's own requests and gifts are skipped here, before the gifts are sorted,
        // because AddGift has no such filter in this method as AddNew has for requests.
        if (!gift || Backend::IsMatched(*gift->sender)) continue;
        const bool isSent = gift->dir == VXGiftRequestDirection::GIFT_REPLY;
        // A reply is a gift that was sent to the player and is kept with the gifts; anything else
        // still waits for the player's answer.
        isSent ? m_backend.player->gifts.AddGift(*gift) : requests.push_back(*gift);
        hasGift |= isSent;
    }
    if (const auto added = AddNew(m_backend.player->friendRequests, friends); !added.empty())
        OnGetPendingFriendRequestsSuccessEvent(added, tag);
    if (const auto added = AddNew(m_backend.player->giftRequests.requestList, requests); !added.empty())
        OnGetPendingGiftRequestsSuccessEvent(added, tag);
    // Loaded once after the loop, however many gifts the messages bring.
    if (hasGift) m_backend.LoadUserInventory({});
}

// Asks for a gift and raises the events for gifts. The handlers hang on the tag, so they answer
// for this request alone; the common handler in ListenForGifts still refreshes the clan's feed.
void FriendRequests::SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled) return;
    const auto take = [tag = tag](const VXGiftRequest& request, const Json&) {
        OnSendGiftRequestsSuccessEvent(QV_GiftRequest::Create(request), tag);
    };
    AskForGift(giftData, from, expirySeconds,
               tag.When(Gifts::OnNewGiftRequestSuccess, take)
                   .When(Gifts::OnNewGiftRequestFailed, Backend::FailureHandler(OnSendGiftRequestsFailureEvent, tag)));
}

// The shared way out for SendGiftRequests and SendItemRequests. The caller's tag must already
// carry the handlers for success and failure, since this method attaches none.
void FriendRequests::AskForGift(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag)
{
    // The two enumerations are matched by name: the text of the game's value in capitals must be
    // the name of a backend value. A new value without such a partner gives no target, and nothing
    // is sent.
    const auto target = EnumFrom<VXGiftRequestTarget>(::Text::ToUpper(EnumText(from)));
    if (!m_backend.HasPlayer() || giftData.customData.Count() == 0 || !target) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        VXGiftRequest::Create(m_backend.currentPlayerUser, *target, {}, {giftData.ToBackend()}, expirySeconds, tag);
}

// Answers a gift request. The entry in the player's list is marked only when the backend has
// confirmed the answer, so after a failure it still counts as open.
void FriendRequests::ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Tag tag)
{
    if (!QV_ServerLayer::IsGiftingEnabled || !m_backend.HasPlayer() || request.giftData.customData.Count() == 0) return;
    const VXGiftRequest answered = request.ToBackend();
    const auto take = [this, accept, tag = tag](const VXGiftRequest& replied, bool, const auto&, const Json&) {
        auto& held = m_backend.player->giftRequests.requestList;
        const auto its = std::ranges::find(held, replied.request_id, &QV_GiftRequest::id);
        if (its != held.end()) {
            its->bAccepted = accept;
            its->bReplied = true;
        }
        // The event gets a pointer into the player's list, or null if the request isn't in it.
        // Listeners must not keep the pointer, because adding requests can move the list's
        // elements.
        OnReplyGiftRequestSuccessEvent(its == held.end() ? nullptr : &*its, tag);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        (void)answered.Reply(
            *m_backend.currentPlayerUser, answered.items, accept,
            tag.When(Gifts::OnGiftReplySuccess, Bind(&m_backend, take))
                .When(Gifts::OnGiftReplyFailed, Backend::FailureHandler(OnReplyGiftRequestFailureEvent, tag)));
}

void FriendRequests::GetPendingGiftRequests(int startIndex, int limit, Tag tag)
{
    // A negative start or a limit below 1 ends the call without a request and without an event.
    if (!QV_ServerLayer::IsGiftingEnabled || !m_backend.HasPlayer() || limit < 1 || startIndex < 0) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.currentPlayerUser->ListGiftRequests(startIndex, limit, SortOrder::SORT_ASC, tag);
}

// --- Friends

void FriendRequests::GetFriendList(QV_Friend_Status status, int startIndex, int limit, Tag tag)
{
    if (!m_backend.HasPlayer()) return;
    // Any status other than the two named ones asks for all friends.
    const SocialFilterMode filter = status == QV_Friend_Status::Playing      ? SocialFilterMode::REGISTERED
                                    : status == QV_Friend_Status::NonPlaying ? SocialFilterMode::UNREGISTERED
                                                                             : SocialFilterMode::ALL;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.currentPlayerUser->FetchFriends(filter, startIndex, limit, tag);
}

void FriendRequests::SendFriendRequests(const std::vector<User>& users, Tag tag)
{
    VXUser::Users asked;
    // The player's own name is taken out first, so a list that holds nobody else becomes empty and
    // sends nothing.
    for (const User& user : users)
        if (!Backend::IsMatched(user->userName)) asked.push_back(user->GetVXUser());
    if (!m_backend.HasPlayer() || asked.empty()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.currentPlayerUser->SendFriendRequests(asked, tag);
}

void FriendRequests::GetPendingFriendRequests(Tag tag)
{
    if (!m_backend.HasPlayer()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) m_backend.currentPlayerUser->ListFriendRequests(tag);
}

// Unlike ReplyGiftRequest, this marks the caller's own object, and does so as soon as the answer
// is handed over, without waiting for the backend. Without a player, without an id or with a
// closed gate, the object stays unchanged.
void FriendRequests::ReplyFriendRequest(QV_FriendRequest& request, bool accept, Tag tag)
{
    if (!m_backend.HasPlayer() || request.id.empty()) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    m_backend.currentPlayerUser->FriendRequestReply(request.ToBackend(), accept, tag);
    request.bAccepted = accept;
    request.bReplied = true;
}

// --- Items that members ask each other for

void FriendRequests::SendItemRequests(const QV_Item& item, ItemRequestFrom requestFrom, int64_t requestExpirySec,
                                      Tag tag)
{
    // At least one piece and an id are needed, because ItemOf later builds the event's item from
    // what the backend returns about them.
    if (item.quantity < 1 || item.id.empty()) return;
    const auto take = [this, tag = tag](const VXGiftRequest& request, const Json&) {
        OnSendItemRequestsSuccessEvent(ItemOf(request), tag);
    };
    AskForGift(QV_GiftData(item), requestFrom, requestExpirySec,
               tag.When(Gifts::OnNewGiftRequestSuccess, Bind(&m_backend, take))
                   .When(Gifts::OnNewGiftRequestFailed, Backend::FailureHandler(OnSendItemRequestsFailureEvent, tag)));
}

// Gives an item to a clan member who has asked for it, as an accepted reply to a gift request. The
// handler in ListenForGifts then loads the inventory again, so nothing is subtracted here.
void FriendRequests::ReplyItemRequest(const QV_Item& item, const QV_ClanActivityItemRequested& request, Tag tag)
{
    const QV_Item* own = m_backend.userInv ? m_backend.userInv->GetItem(item.name) : nullptr;
    const std::optional<VXGiftRequest> answer = request.Answer(item);
    // All conditions must hold before anything is sent, among them that the player owns enough.
    // Example: with 3 in the inventory and 5 to give, the method returns. The test for a missing
    // item must stay before the one that reads its quantity.
    if (!m_backend.clans.IsInClan() || !answer || !request.CanDonate() || !own || own->quantity < item.quantity) return;
    // Reports that the gift was sent. The giver's game, which is this one, then tells the clan, so that all members'
    // games fetch its news.
    const auto take = [this, tag = tag](const VXGiftRequest& answered, bool, const auto&, const Json&) {
        OnReplyItemRequestSuccessEvent(ItemOf(answered), tag);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        (void)answer->Reply(
            *m_backend.currentPlayerUser, answer->items, true,
            tag.When(Gifts::OnGiftReplySuccess, Bind(&m_backend, take))
                .When(Gifts::OnGiftReplyFailed, Backend::FailureHandler(OnReplyItemRequestFailureEvent, tag)));
}

// Rebuilds the item from the request's own data, which holds only id and quantity; the name is
// looked up in the global inventory, which must be loaded by then.
QV_Item FriendRequests::ItemOf(const VXGiftRequest& request) const
{
    const Json data = QV_GiftData(request).customData;
    const std::string& id = data["item"].Text();
    return {.name = m_backend.globalInv->GetItemName(id), .quantity = data["quantity"].Int64(), .id = id};
}

// Requests about the player's friends, and about items that players ask each other for. The answers come by the events
// of QV_AsyncEvents. At rest: a screen with friends, and one on which players ask each other for something.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

class Connections;
class QV_AsyncMultiplayer;
struct QV_ClanActivityItemRequested;
struct QV_GiftData;
struct VXGiftRequest;
struct VXNotificationMessage;

class FriendRequests : QV_AsyncEvents
{
public:
    explicit FriendRequests(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    /// Connects this object to the backend's answers about friends and gifts.
    void Listen(Connections& listening);
    void ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag);

    // --- Friends

    /// Fetches a part of the list of friends: those who play this game, those who don't, or all.
    void GetFriendList(QV_Friend_Status status, int startIndex, int limit, Tag tag);
    void SendFriendRequests(const std::vector<User>& users, Tag tag);
    void GetPendingFriendRequests(Tag tag);
    void ReplyFriendRequest(QV_FriendRequest& request, bool accept, Tag tag);

    // --- Items. Requests expire after some seconds

    void SendGiftRequests(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag);
    void ReplyGiftRequest(const QV_GiftRequest& request, bool accept, Tag tag);
    void GetPendingGiftRequests(int startIndex, int limit, Tag tag);
    // Asks the members of the player's clan for an item; they see the request in the clan's feed.
    void SendItemRequests(const QV_Item& item, ItemRequestFrom requestFrom, int64_t requestExpirySec, Tag tag);
    void ReplyItemRequest(const QV_Item& item, const QV_ClanActivityItemRequested& request, Tag tag);

private:
    void ListenForGifts(Connections& listening);
    void NotifyClanOfGift();
    void AskForGift(const QV_GiftData& giftData, ItemRequestFrom from, int64_t expirySeconds, Tag tag);
    QV_Item ItemOf(const VXGiftRequest& request) const;

    QV_AsyncMultiplayer& m_backend;
};

// The player's lists of gifts and requests for items. Items that the servers hand over are in the player's inventory
// already; the gift only reports them.
// At rest: a screen on which players ask each other for items.
#pragma once

#include "backend/ListPages.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct QV_Item;
struct QV_User;
struct VXGiftItem;
struct VXGiftRequest;

/// The content of a gift or request. Times are in seconds since 1970.
struct QV_GiftData
{
    Json customData = Json::Object();
    int64_t expiryTimeStamp = 0; // when the gift or request expires, in seconds since 1970; 0: never

    QV_GiftData() = default;
    /// A gift with a quantity of an item. If it answers a request, the request's id, the quantity that was asked for,
    /// and what the player had received before are passed, too.
    explicit QV_GiftData(const QV_Item& item, const std::string& requestId = {}, int64_t asked = 0,
                         int64_t received = 0);
    explicit QV_GiftData(const VXGiftRequest& request);

    bool IsExpired(int64_t now) const { return expiryTimeStamp != 0 && expiryTimeStamp < now; }
    /// Returns the time left, such as "01 D:01 H:01 M:01 S"; empty if the gift has expired, or never expires.
    std::string TimeRemainingStr(int64_t now) const;
    /// Returns the item in the form in which the servers hand it over.
    VXGiftItem ToBackend() const;
};

struct QV_Gift
{
    std::string id;
    std::shared_ptr<const QV_User> fromUser;
    QV_GiftData giftData;
    bool bClaimed = false;

    static QV_Gift Create(const VXGiftRequest& sent);
};

class QV_Gifts
{
public:
    std::vector<QV_Gift> giftList;

    /// Adds a gift, or updates a known one. Claimed gifts stay claimed.
    void AddGift(const VXGiftRequest& sent);
    /// Marks the gift as claimed, and returns its content. Absent if it was claimed before, or has expired.
    std::optional<QV_GiftData> ClaimGift(const std::string& id, int64_t now);
    int UnClaimedGifts(int64_t now) const;
};

struct QV_GiftRequest
{
    std::string id;
    std::shared_ptr<const QV_User> user; // the user who asks for an item
    QV_GiftData giftData;
    bool bAccepted = false, bReplied = false;

    static QV_GiftRequest Create(const VXGiftRequest& request);
    VXGiftRequest ToBackend() const;
};

class QV_GiftRequests
{
public:
    std::vector<QV_GiftRequest> requestList;
    ListPages pages{20}; // the pages in which the list arrives

    int PendingReplies(int64_t now) const;
    /// Fetches the requests in which players ask for items, as far as nobody has answered them yet.
    void StartPoolingRequests();
};

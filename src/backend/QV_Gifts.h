// What users of the game's servers ask each other for, and what they have sent: the player's lists of both. Whatever
// the servers hand over themselves is in his inventory there already; the gift tells of it.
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

/// What it is about. Times are in seconds since 1970.
struct QV_GiftData
{
    Json customData = Json::Object();
    int64_t expiryTimeStamp = 0; // 0: never

    QV_GiftData() = default;
    /// So many of an item. An answer names the request, how many it wants, and how many it has got before.
    explicit QV_GiftData(const QV_Item& item, const std::string& requestId = {}, int64_t asked = 0,
                         int64_t received = 0);
    explicit QV_GiftData(const VXGiftRequest& request);

    bool IsExpired(int64_t now) const { return expiryTimeStamp != 0 && expiryTimeStamp < now; }
    /// "01 D:01 H:01 M:01 S"; empty where it is over, or lasts for ever.
    std::string TimeRemainingStr(int64_t now) const;
    /// The servers are to hand it over.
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

    /// One that is known is brought up to date; what was claimed stays so.
    void AddGift(const VXGiftRequest& sent);
    /// What it is; nothing where it was claimed before, or has expired.
    std::optional<QV_GiftData> ClaimGift(const std::string& id, int64_t now);
    int UnClaimedGifts(int64_t now) const;
};

struct QV_GiftRequest
{
    std::string id;
    std::shared_ptr<const QV_User> user; // who asks
    QV_GiftData giftData;
    bool bAccepted = false, bReplied = false;

    static QV_GiftRequest Create(const VXGiftRequest& request);
    VXGiftRequest ToBackend() const;
};

class QV_GiftRequests
{
public:
    std::vector<QV_GiftRequest> requestList;
    ListPages pages{20}; // in which they come

    int PendingReplies(int64_t now) const;
    /// Asks for all that wait.
    void StartPoolingRequests();
};

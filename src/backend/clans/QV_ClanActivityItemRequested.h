// A member asks his clan for so many of one item, and others give some. All their answers gather here.
#pragma once

#include "backend/QV_Item.h"
#include "backend/clans/QV_ClanActivity.h"

#include <optional>
#include <vector>

struct VXGiftRequest;

/// Who has given, and how much in all.
struct QV_ItemSender
{
    std::vector<std::string> idList; // of his answers
    std::shared_ptr<QV_User> user;
    std::string itemName;
    int64_t quantity = 0;
    int64_t lastTimestamp = 0; // of his first answer, in seconds since 1970
};

struct QV_ClanActivityItemRequested : QV_ClanActivityData
{
    std::string id;              // the request's
    std::optional<QV_Item> item; // as many as are asked for; absent while the catalogue doesn't know it
    std::string customData;
    int64_t requestTimeStamp = 0;              // in seconds since 1970, as all times here
    int64_t expiryTimeStamp = 0;               // below 1: never
    int64_t replyTimeStamp = 0;                // of the latest answer
    int64_t itemsReceived = 0, itemsGiven = 0; // in all, and by the player
    std::vector<QV_ItemSender> senders;
    int64_t timeRemaining = 0; // seconds, a little longer than the backend takes answers

    void Parse(const Json& extraData) override;

    bool IsExpired() const { return expiryTimeStamp >= 1 && timeRemaining < 1; }
    /// It is still open.
    bool IsValid() const;
    bool AllItemsReceived() const { return item && itemsReceived >= item->quantity; }
    bool IsMine() const;
    bool CanDonate() const;
    int64_t YouDonated() const;

    void Refresh();
    void Update();
    /// Whether it is an answer that the player hasn't heard of. One that is known counts once.
    bool AddSender(const std::shared_ptr<QV_User>& sender, int64_t qty, int64_t timestamp, const std::string& answerId);
    /// The answer that gives so many; absent where that can't be.
    std::optional<VXGiftRequest> Answer(const QV_Item& given) const;

private:
    static constexpr int64_t TimeOffset = 30;
    void FindItem();

    std::string tempItemId; // until the catalogue knows it
    int64_t tempQty = 0;
};

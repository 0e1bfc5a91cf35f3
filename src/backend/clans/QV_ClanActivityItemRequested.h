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
    PastMoment lastTimestamp; // of his first answer
};

struct QV_ClanActivityItemRequested : QV_ClanActivityData
{
    std::string id;              // the request's
    std::optional<QV_Item> item; // as many as are asked for; absent while the catalogue doesn't know it
    std::string customData;
    int64_t requestTimeStamp = 0;              // in seconds since 1970, as all times here
    int64_t expiryTimeStamp = 0;               // below 1: never
    PastMoment replyTimeStamp;                 // of the latest answer
    int64_t itemsReceived = 0, itemsGiven = 0; // in all, and by the player
    std::vector<QV_ItemSender> senders;
    int64_t timeRemaining = 0; // seconds, a little longer than the backend takes answers

    /// What is asked for. Once that is known, only answers follow.
    void Parse(const QV_Clan& clan, const Json& extraData) override;
    struct Gift
    {
        User giver;
        int64_t amount = 0;
        bool isNews = false; // the player hasn't heard of it
    };
    /// Absent for an answer that gives nothing, or nobody knows who gave it.
    std::optional<Gift> TakeAnswer(const QV_Clan& clan, const Json& response);

    bool IsExpired() const { return expiryTimeStamp >= 1 && timeRemaining < 1; }
    /// The request is still open.
    bool IsValid() const;
    bool AllItemsReceived() const { return item && itemsReceived >= item->quantity; }
    bool IsMine() const;
    bool CanDonate() const;
    int64_t YouDonated() const { return itemsGiven; }

    /// When something is known anew, and while it runs out.
    void Refresh();
    void Update();
    /// What the backend is sent by whoever gives so many; absent where that is more than are asked for.
    std::optional<VXGiftRequest> Answer(const QV_Item& given) const;

private:
    static constexpr int64_t TimeOffset = 30;
    void FindItem();
    bool AddSender(const User& sender, int64_t qty, int64_t timestamp, const std::string& answerId);

    std::string tempItemId; // until the catalogue knows it
    int64_t tempQty = 0;
};

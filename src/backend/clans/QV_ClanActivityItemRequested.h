// A member's request to the clan for a number of items, with all answers to it.
#pragma once

#include "backend/QV_Item.h"
#include "backend/clans/QV_ClanActivity.h"

#include <optional>
#include <vector>

struct VXGiftRequest;

/// A member who has answered the request, and how many items this member has given in total.
struct QV_ItemSender
{
    std::vector<std::string> idList; // ids of the answers with which this member has given items
    std::shared_ptr<QV_User> user;
    std::string itemName;
    int64_t quantity = 0;
    PastMoment lastTimestamp; // when the member first answered
};

struct QV_ClanActivityItemRequested : QV_ClanActivityData
{
    std::string id;              // id of the request
    std::optional<QV_Item> item; // the requested item and quantity; absent until the catalogue knows the item
    std::string customData;
    int64_t requestTimeStamp = 0; // when the member asked, in seconds since 1970
    int64_t expiryTimeStamp = 0;  // when the request expires, in seconds since 1970; below 1: never
    PastMoment replyTimeStamp;    // time of the latest answer
    // `itemsReceived`: items that the asking member has received from all. `itemsGiven`: those from the player.
    int64_t itemsReceived = 0, itemsGiven = 0;
    std::vector<QV_ItemSender> senders;
    // seconds until the game treats the request as expired, a little later than the backend does
    int64_t timeRemaining = 0;

    /// Reads the request. Later activities about the same request only contain answers.
    void Parse(const QV_Clan& clan, const Json& extraData) override;
    struct Gift
    {
        User giver;
        int64_t amount = 0;
        bool isNews = false; // true if the player hasn't been told of this gift yet
    };
    /// Adds a member's answer to the request, and returns what the member gives. Absent if it is nothing, or if the
    /// game doesn't know the member.
    std::optional<Gift> AddAnswer(const QV_Clan& clan, const Json& response);

    bool IsExpired() const { return expiryTimeStamp >= 1 && timeRemaining < 1; }
    /// Whether the request is still open.
    bool IsValid() const;
    bool AllItemsReceived() const { return item && itemsReceived >= item->quantity; }
    bool IsMine() const;
    bool CanDonate() const;
    int64_t YouDonated() const { return itemsGiven; } // At rest: a screen that shows what the player has given

    /// Updates the request's remaining time and its item. Called after each answer, and regularly until the request
    /// expires.
    void Refresh();
    void Update();
    /// Returns an answer with which the player gives these items; absent if they are more than the member has asked
    /// for.
    std::optional<VXGiftRequest> Answer(const QV_Item& given) const;

private:
    static constexpr int64_t TimeOffset = 30;
    void FindItem();
    bool AddSender(const User& sender, int64_t qty, int64_t timestamp, const std::string& answerId);

    std::string tempItemId; // id of the item until the catalogue knows it
    int64_t tempQty = 0;
};

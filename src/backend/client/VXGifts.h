// Gifts between users, and requests for them.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class VXUser;

NAMED_ENUM(VXGiftRequestTarget, FRIENDS, USERS, FACTION, CLAN, TEAM)
NAMED_ENUM(VXGiftRequestDirection, GIFT_REQUEST, GIFT_REPLY)

struct VXGiftItem
{
    Json attribs = Json::Object(); // the item's description
    bool auto_process = false, processed = false;

    static VXGiftItem Read(const Json& data);
    Json ToDictionary() const;
};

struct VXGiftRequest
{
    using Items = std::vector<VXGiftItem>;

    std::string request_id;
    std::shared_ptr<VXUser> sender;
    int64_t expiry_timestamp = 0; // when the gift or request expires, in seconds since 1970
    VXGiftRequestDirection dir = VXGiftRequestDirection::GIFT_REQUEST;
    Items items;

    /// Reads a gift or request from a notification that has waited for the player.
    static VXGiftRequest ReadMessage(const Json& told, VXGiftRequestDirection dir);

    /// Asks users for items. `from` chooses friends or all users; `specific_users` can name certain ones among them.
    static void Create(const std::shared_ptr<VXUser>& sender, VXGiftRequestTarget from,
                       const std::vector<OrderedMap<std::string, std::string>>& specific_users, const Items& items,
                       int64_t expiry, const ReplyTag& tag);
    /// Answers the request. Returns false and sends nothing if it has no id.
    bool Reply(const VXUser& respondent, const Items& sent, bool accept, const ReplyTag& tag) const;
};

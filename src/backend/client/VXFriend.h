// A user's friends and requests for friendship, and the requests to the backend about them.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

NAMED_ENUM(VXFriendStatus, REGISTERED, UNREGISTERED)
NAMED_ENUM(SocialFilterMode, ALL, REGISTERED, UNREGISTERED)

struct VXFriend
{
    std::string mode, id;
    VXFriendStatus status = VXFriendStatus::UNREGISTERED;
    std::shared_ptr<VXUser> user; // null for friends who are only known from the social network
    OrderedMap<std::string, std::string> attrs;

    static VXFriend Read(const Json& entry, const VXUser& of);
    static std::vector<VXFriend> ReadList(const Json::Items& entries, const VXUser& of);
};

struct VXFriendRequest
{
    std::string req_id;
    std::shared_ptr<VXUser> sender;
    std::optional<DateTime> expiry;

    /// Reads a user's request to become the player's friend. `attributes` are those of that user.
    static VXFriendRequest Read(const Json& id, const Json& attributes, const Json& expiry);
};

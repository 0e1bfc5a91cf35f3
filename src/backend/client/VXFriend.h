// A user's friends, those who would like to be some, and what can be asked of them.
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
    std::shared_ptr<VXUser> user; // null for whom only the social network knows
    OrderedMap<std::string, std::string> attrs;

    static VXFriend Read(const Json& entry, const VXUser& of);
    static std::vector<VXFriend> ReadList(const Json::Items& entries, const VXUser& of);
};

struct VXFriendRequest
{
    std::string req_id;
    std::shared_ptr<VXUser> sender;
    std::optional<DateTime> expiry;

    /// His attributes stand there as they are.
    static VXFriendRequest Read(const Json& id, const Json& attributes, const Json& expiry);
};

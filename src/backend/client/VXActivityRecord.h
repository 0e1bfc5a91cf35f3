// An entry of a feed, which tells other users what somebody did. There is a feed for the whole app, and one for each
// user and each group of users, such as a clan.
#pragma once

#include "backend/client/PastMoment.h"
#include "backend/client/ReplyTag.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <vector>

class VXUser;

struct VXActivityRecord
{
    NAMED_MEMBER_ENUM(Scopes, ALL, APP, FRIENDS, USER)
    using Audience = std::vector<Scopes>; // who may read the entry; empty: the backend's default

    std::string id, activity_type, source;
    std::shared_ptr<VXUser> creator;
    Json extra_data;
    DateTime creation_time;
    PastMoment creation_ts; // when the entry was written, in seconds since 1970

    static VXActivityRecord Read(const Json& json);
    /// Reads all entries of a feed from the backend's reply.
    static std::vector<VXActivityRecord> ReadFeed(const Json& reply);
    /// Returns the fields with which a new entry of a feed is posted.
    static OrderedMap<std::string, std::string> FieldsOfEntry(const std::string& activity_type, const Audience& scopes,
                                                              const Json& extra_data);

    // At rest: screens with the feeds of the whole app and of single users. The game only reads those of clans.
    static void FetchAppActivityFeed(int start, int limit, const ReplyTag& tag);
    static void FetchUserActivityInbox(const VXUser& user, int start, int limit, const ReplyTag& tag);
    static void FetchUserActivityOutbox(const VXUser& user, int start, int limit, const ReplyTag& tag);
    static void PostActivity(const VXUser& user, const std::string& activity_type, const Audience& scopes,
                             const Json& extra_data, const ReplyTag& tag);
};

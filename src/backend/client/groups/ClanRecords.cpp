#include "backend/client/groups/ClanRecords.h"

#include "backend/client/Reply.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"

void VXClanRole::Describe(Fields& f) { MEMBERS(f, name, description, perms, conditions); }

VXGroupInvite VXGroupInvite::Read(const Json& json)
{
    return {.id = Reply::Id(Reply::Need(json, "id").Text()),
            .sent_time = Reply::Date(json["sent_time"]).value_or(DateTime()),
            .expiry_time = Reply::Date(json["expiry_time"]),
            .group = json["clan"].IsNull() ? nullptr : VXClan::Read(json["clan"]),
            .role = json["role"].Text()};
}

VXClanMembershipRequest VXClanMembershipRequest::Read(const Json& json)
{
    return {.request_id = Reply::Id(Reply::Need(json, "request_id").Text()),
            .user = VXUser::Read(Reply::Need(json, "user")),
            .expiry_time = Reply::Date(json["expiry_time"])};
}

VXGroupConfig VXGroupConfig::Read(const Json& json)
{
    return {.group_type = json["group_type"].Text(),
            .config_type = Reply::Need(json, "config_type").Text(),
            .config_data = Reply::NeedList(json, "config_data")};
}

VXGroupTrailRecord VXGroupTrailRecord::Read(const Json& json)
{
    return {.group_id = Reply::Id(Reply::Need(json, "group_id").Text()),
            .group_type = json["group_type"].Text(),
            .actor = json["user"].IsNull() ? nullptr : VXUser::Read(json["user"]),
            .event_name = Reply::Need(json, "evt").Text(),
            .event_time = Reply::Date(json["evt_time"]).value_or(DateTime()),
            .event_data = json["evt_data"]};
}

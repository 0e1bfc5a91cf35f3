// Records in replies about clans, besides the clans themselves.
#pragma once

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;
class VXUserGroup;

struct VXClanRole
{
    std::string name, description;
    std::vector<std::string> perms;
    std::map<std::string, std::string> conditions;

    void Describe(Fields& f);
};

struct VXGroupInvite
{
    std::string id;
    DateTime sent_time;
    std::optional<DateTime> expiry_time;
    std::shared_ptr<VXUserGroup> group;
    std::string role; // the role that the user is offered

    static VXGroupInvite Read(const Json& json);
};

/// A user's request to join a clan.
struct VXClanMembershipRequest
{
    std::string request_id;
    std::shared_ptr<VXUser> user;
    std::optional<DateTime> expiry_time;
    bool failed = false; // true if the server has refused the clan's answer to the request; extra_data has the reason
    Json extra_data;

    static VXClanMembershipRequest Read(const Json& json);
};

struct VXGroupConfig
{
    std::string group_type, config_type;
    Json config_data; // the group's settings of the kind `config_type`: a list of objects

    static VXGroupConfig Read(const Json& json);
};

/// Something that a user did in a group, or that happened to them there.
struct VXGroupTrailRecord
{
    std::string group_id, group_type;
    std::shared_ptr<VXUser> actor;
    std::string event_name;
    DateTime event_time;
    Json event_data;

    static VXGroupTrailRecord Read(const Json& json);
};

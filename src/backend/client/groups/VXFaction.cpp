#include "backend/client/groups/VXFaction.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Groups::Faction;

std::shared_ptr<VXFaction> VXFaction::Read(const Json& json)
{
    auto faction = std::make_shared<VXFaction>();
    faction->update(json);
    return faction;
}

void VXFaction::Describe(Fields& f)
{
    VXUserGroup::Describe(f);
    MEMBERS(f, member_count, geo_auto_allocate);
}

void VXFaction::ListFactions(const ReplyTag& tag)
{
    Request(Faction::list, {}, tag).Execute([](const Json& reply) {
        return Reply::ListOf(Reply::NeedList(reply, "factions"), Read);
    });
}

void VXFaction::GetFactionDetails(const ReplyTag& tag)
{
    Request(Faction::details, {Reply::DashedId(id)}, tag).Execute([faction = Self()](const Json& reply) {
        faction->update(Reply::Need(reply, "faction"));
        return faction;
    });
}

void VXFaction::Join(const User& user, const ReplyTag& tag)
{
    Request(Faction::join, {id, user->mode, user->id}, tag).Execute([faction = Self(), user](const Json&) {
        return std::tuple(user, faction);
    });
}

void VXFaction::Leave(const User& user, const ReplyTag& tag)
{
    Request(Faction::leave, {id, user->mode, user->id}, tag).Execute([faction = Self(), user](const Json&) {
        return std::tuple(user, faction);
    });
}

void VXFaction::FetchFactionActivities(int start, int limit, const ReplyTag& tag)
{
    Request(Faction::activities, {id}, tag)
        .Add("start", start)
        .Add("limit", limit)
        .Execute(
            [faction = Self()](const Json& reply) { return std::tuple(faction, VXActivityRecord::ReadFeed(reply)); });
}

void VXFaction::PostActivity(const User& user, const std::string& activity_type,
                             const VXActivityRecord::Audience& scopes, const Json& extra_data, const ReplyTag& tag)
{
    Request(Faction::postActivity, {id}, tag)
        .Add(*user)
        .Add(VXActivityRecord::FieldsOfEntry(activity_type, scopes, extra_data))
        .Execute([faction = Self(), user](const Json&) { return std::tuple(user, faction); });
}

void VXFaction::PostMessage(const User& user, const Json& message, const ReplyTag& tag)
{
    Request(Faction::postMsg, {id}, tag)
        .Add(*user, "sender:")
        .Add("msg", message)
        .Execute([faction = Self(), user](const Json&) { return std::tuple(user, faction); });
}

// What members of a clan may do there, and how they rise and fall.
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

namespace {

// Ranks the roles of a clan and decides by rank and right who may act on whom. A role's rank is
// its place in one fixed list, 0 being the highest, and the checks compare these places. Requests
// to promote or demote end in ChangeRole, which tests everything before it writes; a change of
// owner goes through HandOver instead, as ChangeRole refuses that role. The roles are stored as
// text in the group's members, under the player's id. The remaining routes read out roles, rights,
// limits and a player's past events.
struct Role
{
    std::string name, description;
    std::vector<std::string> rights;
};

/// The highest first: nobody acts on those beside or above him.
const std::vector<Role>& Roles()
{
    // The order is the rule here: owner is 0, co_leader 1, member 2, rookie 3. Moving an entry
    // changes who may act on whom, and the first one must hold each right that the others have,
    // since the list of available rights is read from it.
    static const std::vector<Role> roles = {
        {"owner",
         "Leads the clan",
         {"update_attribs", "invite", "inventory_credit", "inventory_debit", "dissolve_group", "initiate_event",
          "update_group_message", "demote", "promote", "kick", "donate", "ask_donate"}},
        {"co_leader",
         "Stands in for the owner",
         {"update_attribs", "invite", "inventory_credit", "inventory_debit", "initiate_event", "update_group_message",
          "demote", "promote", "kick", "donate", "ask_donate"}},
        {"member", "Belongs to it", {"inventory_credit", "donate", "ask_donate"}},
        {"rookie", "Is new to it", {"inventory_credit", "donate", "ask_donate"}}};
    return roles;
}

constexpr int mostCoLeaders = 3;

}

// Gives the place in Roles(), or its size, 4, for a role that isn't there; callers must check that
// before they use it as an index. An unknown role thus ranks below the known ones.
size_t BackendServer::RankOf(const std::string& role)
{
    return static_cast<size_t>(std::ranges::find(Roles(), role, &Role::name) - Roles().begin());
}

Json BackendServer::RoleNamed(const std::string& name)
{
    const size_t rank = RankOf(name);
    if (rank >= Roles().size()) return {};
    const Role& role = Roles()[rank];
    return Json::Members{{"name", role.name},
                         {"description", role.description},
                         {"perms", Json::Items(role.rights.begin(), role.rights.end())},
                         {"conditions", Json::Object()}};
}

// Returns a reference into the group, so copy the text before changing that member's role, as
// ChangeRole does with the earlier one.
const std::string& BackendServer::RoleIn(const Json& group, const Json& player)
{
    return group["members"][player["vantorix_id"].Text()]["role"].Text();
}

bool BackendServer::May(const Json& group, const Json& player, const std::string& right)
{
    if (group["kind"].Text() != "clan") return true; // they have no roles
    const size_t rank = RankOf(RoleIn(group, player));
    return rank < Roles().size() && std::ranges::count(Roles()[rank].rights, right) > 0;
}

// Strictly above: equals, and the player himself, don't count. Co-leader against member is 1 < 2
// and passes, co-leader against co-leader is 1 < 1 and fails. The other must have a known role, or
// nobody is above him.
bool BackendServer::IsAbove(const Json& group, const Json& player, const Json& other)
{
    const size_t rank = RankOf(RoleIn(group, other));
    return rank < Roles().size() && RankOf(RoleIn(group, player)) < rank;
}

Json BackendServer::ChangeRole(Call& call, const std::string& role, bool isPromotion)
{
    Json* member = Find(call["user:mode"], call["user:id"]);
    if (!member || !IsAbove(call.group, call.player, *member)) return Denied("He may not do that to that player.");
    const std::string before = RoleIn(call.group, *member);
    // A lower number is a higher role: from member (2) to co_leader (1) is up. The direction must
    // fit the request, so a demotion can't be used to raise somebody.
    const bool isUp = RankOf(role) < RankOf(before);
    if (RankOf(role) >= Roles().size() || role == before || isUp != isPromotion || role == "owner")
        return Denied("That is no role to give him.");
    if (RankOf(role) < RankOf(RoleIn(call.group, call.player))) return Denied("That would put him above.");
    const auto isCoLeader = [](const Json::Member& each) { return each.second["role"].Text() == "co_leader"; };
    // Counted before the change: with two co-leaders a third still fits, with three the request is
    // refused.
    if (role == "co_leader" && std::ranges::count_if(call.group["members"].AllMembers(), isCoLeader) >= mostCoLeaders)
        return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "It has as many co-leaders as it takes.");
    Member(Member(call.group, "members"), (*member)["vantorix_id"].Text()).Set("role", role);
    Json told = Json::Members{{"actor", NameOf(call.player)}, {"target_member", NameOf(*member)}};
    told.Set("cur_role", before);
    told.Set("new_role", role);
    Record(call.group, call.player, *member, isPromotion ? "CLAN_MEMBER_PROMOTED" : "CLAN_MEMBER_DEMOTED",
           std::move(told));
    return Json::Object();
}

// An owner found among the members steps down to newRole before the new one is set. If he has
// already been taken out, as when he leaves, nobody steps down, newRole goes unused and the record
// has neither cur_owner nor new_role.
void BackendServer::HandOver(Json& group, Json& to, const std::string& newRole, bool isForced)
{
    Json told = Json::Members{{"forced", isForced}, {"new_owner", NameOf(to)}};
    const Json members = group["members"];
    for (const auto& [id, membership] : members.AllMembers())
        if (membership["role"].Text() == "owner") {
            Member(Member(group, "members"), id).Set("role", newRole);
            if (const auto old = m_players.find(id); old != m_players.end()) told.Set("cur_owner", NameOf(old->second));
            told.Set("new_role", newRole);
        }
    Member(Member(group, "members"), to["vantorix_id"].Text()).Set("role", "owner");
    Record(group, to, to, "CLAN_OWNERSHIP_TRANSFER", std::move(told));
}

void BackendServer::ServeClanRoles()
{
    ForMember("POST groups/clan/*/*/*/promote", "promote",
              [this](Call& call) { return ChangeRole(call, call["target_role"], true); });
    ForMember("POST groups/clan/*/*/*/demote", "demote",
              [this](Call& call) { return ChangeRole(call, call["target_role"], false); });
    // Asks for the right dissolve_group because the owner alone has it; promote would let
    // co-leaders in as well.
    ForMember("POST groups/clan/*/*/*/ownership/transfer", "dissolve_group", [this](Call& call) {
        Json* next = Find(call["user:mode"], call["user:id"]);
        if (!next || !IsAbove(call.group, call.player, *next)) return Denied("He is no member of it.");
        const std::string& newRole = call["new_role"];
        // Rank 0 is left out so that there aren't two owners; that and unknown names become
        // member, while rookie (3) is taken as asked.
        const bool isRole = RankOf(newRole) > 0 && RankOf(newRole) < Roles().size();
        HandOver(call.group, *next, isRole ? newRole : "member", false);
        return Reply({{"clan", Told(call.group, &call.player)}});
    });
    ForMember("POST groups/clan/*/admins", "promote", [this](Call& call) {
        const bool isPromotion = call["remove"].empty();
        const Json users = Json::Parse(call["users"]).ValueOr(Json());
        for (const Json& user : users.AllItems()) {
            Call one{
                {{"user:mode", user["mode"].Text()}, {"user:id", user["id"].Text()}}, {}, call.player, {}, call.group};
            Json refused = ChangeRole(one, isPromotion ? "co_leader" : "member", isPromotion);
            // The first refusal ends the loop and is the answer; the loop doesn't set back the
            // users handled before it.
            if (refused.Has("error")) return refused;
        }
        return Reply({{"admins", MembersOf(call.group, true)}});
    });
    AboutGroup("GET groups/clan/*/members",
               [this](Call& call) { return Reply({{"members", MembersOf(call.group, false)}}); });
    AboutGroup("GET groups/clan/*/admins",
               [this](Call& call) { return Reply({{"admins", MembersOf(call.group, true)}}); });
    // They are counted whenever they are asked for.
    For("POST groups/clan/roles/reset_counts", [](Call&) { return Json::Object(); });

    For("GET groups/clan/roles", [](Call&) {
        Json roles = Json::List();
        for (const Role& role : Roles()) roles.Add(RoleNamed(role.name));
        return Reply({{"roles", std::move(roles)}});
    });
    For("GET groups/clan/perms", [](Call&) {
        Json rights = Json::List();
        for (const std::string& right : Roles().front().rights) rights.Add(Json::Items{right, true});
        return Reply({{"available_perms", std::move(rights)}});
    });
    // Static so that the handlers below can use it without capturing it, even after this method
    // has returned.
    static const auto limits = [] {
        Json data = Json::List();
        data.Add(Json::Members{{"max_co_leaders", mostCoLeaders}});
        return Json::Members{{"group_type", "clan"}, {"config_type", "limits"}, {"config_data", std::move(data)}};
    };
    For("GET groups/clan/configs", [](Call&) { return Reply({{"configs", Json::Items{limits()}}}); });
    For("GET groups/clan/configs/*",
        [](Call& call) { return Reply({{"config", call.parts[0] == "limits" ? Json(limits()) : Json()}}); });

    ForPlayer("POST groups/clan/user/*/*/history", [](Call& call) {
        Json events = Json::List();
        for (const Json& event : call.player["trail"].AllItems()) {
            const bool isOfClan = call["clan_id"].empty() || event["group_id"].Text() == Text::ToLower(call["clan_id"]);
            if (isOfClan && (call["evt"].empty() || event["evt"].Text() == call["evt"])) events.Add(event);
        }
        return Reply({{"events", Page(events.AllItems(), call)}});
    });
}

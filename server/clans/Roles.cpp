// The rights of a clan's members, and how their roles change.
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers {

namespace {

// A role's rank isn't stored in it: it is the place in the list that Roles() returns, so a smaller
// number means a higher role.
struct Role
{
    std::string name, description;
    // May() compares these texts exactly with the right that an operation asks for.
    std::vector<std::string> rights;
};

/// Returns all roles, the highest first. A member's rights only work on members with a lower role.
const std::vector<Role>& Roles()
{
    // The order matters: owner is 0, co_leader 1, member 2 and rookie 3. The owner must stay first
    // and keep every right that a lower role has, since the list of available rights is read from
    // the first role alone.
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

// ChangeRole enforces this number, and the configs tell it to games, so both stay in step.
constexpr int mostCoLeaders = 3;

}

// A text that names no role gets the number of roles, 4, which ranks below the rookie. Check the
// result against Roles().size() before using it as an index.
size_t Groups::RankOf(const std::string& role)
{
    return static_cast<size_t>(std::ranges::find(Roles(), role, &Role::name) - Roles().begin());
}

// An unknown name gives an empty value instead of a role.
Json Groups::RoleNamed(const std::string& name)
{
    const size_t rank = RankOf(name);
    if (rank >= Roles().size()) return {};
    const Role& role = Roles()[rank];
    return Json::Members{{"name", role.name},
                         {"description", role.description},
                         {"perms", Json::Items(role.rights.begin(), role.rights.end())},
                         {"conditions", Json::Object()}};
}

// The result is a reference, so copy it if the role may change while it is still needed.
const std::string& Groups::RoleIn(const Json& group, const Json& player)
{
    return group["members"][IdOf(player)]["role"].Text();
}

bool Groups::May(const Json& group, const Json& player, const std::string& right)
{
    // In made-up clans, every member may start events.
    if (group["isMadeUp"].Bool() && right == "initiate_event" && IsIn(group, player)) return true;
    // Clans that were made for an event have no leaders.
    const size_t highest = IsOfStrangers(group) ? RankOf("member") : 0;
    // The larger rank is the lower role, so the maximum takes rights away. In a clan of strangers,
    // an owner counts as max(2, 0) = 2, a member, while a rookie stays at 3. A role that isn't in
    // the list stays at 4 and fails the check below.
    const size_t rank = std::max(highest, RankOf(RoleIn(group, player)));
    return rank < Roles().size() && std::ranges::count(Roles()[rank].rights, right) > 0;
}

// Compares the stored roles, without the cap that May() applies. Equal ranks give false, so nobody
// is above themselves or their peers.
bool Groups::IsAbove(const Json& group, const Json& player, const Json& other)
{
    // Only the other's rank needs the check: a player without a known role has rank 4, which is
    // never below a valid one.
    const size_t rank = RankOf(RoleIn(group, other));
    return rank < Roles().size() && RankOf(RoleIn(group, player)) < rank;
}

// Doesn't check any rights or whether the next owner is a member, so callers must do that first.
// The former owner may have left already.
void Groups::HandOver(Documents& documents, Json& clan, const Json& from, const Json& to, const std::string& newRole)
{
    const bool hasLeft = !IsIn(clan, from);
    Json& members = Member(clan, "members");
    // Only a former owner who is still a member gets the new role; the record below names it in
    // both cases.
    if (!hasLeft) Member(members, IdOf(from)).Set("role", newRole);
    Member(members, IdOf(to)).Set("role", "owner");
    Json told = Json::Members{{"forced", hasLeft}, {"new_owner", Players::NameOf(to)}};
    told.Set("cur_owner", Players::NameOf(from)).Set("new_role", newRole);
    Record(documents, clan, from, to, "CLAN_OWNERSHIP_TRANSFER", std::move(told));
}

// Returns an empty object if the role is changed or was so already, and otherwise a refusal. All
// checks come before the first write.
static Json ChangeRole(Call& call, const Json* member, const std::string& role, bool isPromotion)
{
    if (!member || !Groups::IsAbove(call.group, call.player, *member))
        return Groups::Denied("The role doesn't allow that with this player.");
    // This must be a copy, since the role is overwritten below before the record tells the former
    // one.
    const std::string before = Groups::RoleIn(call.group, *member);
    // nothing to do if the role was changed already: an answer got lost, or two leaders did it at once
    if (role == before) return Json::Object();
    const size_t rank = Groups::RankOf(role);
    // From rookie (3) to member (2) is up, so it passes as a promotion and is refused as a
    // demotion.
    const bool isUp = rank < Groups::RankOf(before);
    // Ownership can't be given here, as the clan would then have two owners; HandOver changes both
    // roles together.
    if (rank >= Roles().size() || isUp != isPromotion || role == "owner")
        return Groups::Denied("There is no such role.");
    // An equal rank is allowed: a co-leader may make a member co-leader, as 1 < 1 is false.
    if (rank < Groups::RankOf(Groups::RoleIn(call.group, call.player)))
        return Groups::Denied("The new role would be above the giver's own.");
    const auto isCoLeader = [](const Json::Member& each) { return each.second["role"].Text() == "co_leader"; };
    // The member isn't counted yet, because an unchanged role was answered above. With two
    // co-leaders a third is accepted; with three, the next is refused.
    if (role == "co_leader" && std::ranges::count_if(call.group["members"].AllMembers(), isCoLeader) >= mostCoLeaders)
        return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "It has as many co-leaders as it takes.");
    Member(Member(ToChange(call.documents, call.group), "members"), IdOf(*member)).Set("role", role);
    Json told = Json::Members{{"actor", Players::NameOf(call.player)}, {"target_member", Players::NameOf(*member)}};
    told.Set("cur_role", before);
    told.Set("new_role", role);
    Groups::Record(call.documents, call.group, call.player, *member,
                   isPromotion ? "CLAN_MEMBER_PROMOTED" : "CLAN_MEMBER_DEMOTED", std::move(told));
    return Json::Object();
}

/// At rest: clans with admins, rights and settings of their own, and a screen with a player's former clans.
static void ServeSettings(Operations& on)
{
    on.ForMember({"POST groups/clan/*/admins", List("users", Limits::peopleAtOnce, Player()), Line("remove")},
                 "promote", [](Call& call) {
                     // Whatever text "remove" holds means removal; only an empty one promotes.
                     const bool isPromotion = call["remove"].empty();
                     const Json users = call.Parsed("users");
                     for (const Json& user : users.AllItems()) {
                         const Json* member = Players::Named(call.documents, user);
                         // Removing a rookie is refused, since "member" would be a step up.
                         Json refused = ChangeRole(call, member, isPromotion ? "co_leader" : "member", isPromotion);
                         if (IsRefused(refused)) return refused;
                     }
                     return Reply({{"admins", Groups::MembersOf(call.documents, call.group, true)}});
                 });
    on.AboutGroup("GET groups/clan/*/admins",
                  [](Call& call) { return Reply({{"admins", Groups::MembersOf(call.documents, call.group, true)}}); });
    on.For("GET groups/clan/roles", [](Call&) {
        Json roles = Json::List();
        for (const Role& role : Roles()) roles.Add(Groups::RoleNamed(role.name));
        return Reply({{"roles", std::move(roles)}});
    });
    on.For("GET groups/clan/perms", [](Call&) {
        Json rights = Json::List();
        for (const std::string& right : Roles().front().rights) rights.Add(Json::Items{right, true});
        return Reply({{"available_perms", std::move(rights)}});
    });
    static const auto limits = [] {
        Json data = Json::List();
        data.Add(Json::Members{{"max_co_leaders", mostCoLeaders}});
        return Json::Members{{"group_type", "clan"}, {"config_type", "limits"}, {"config_data", std::move(data)}};
    };
    on.For("GET groups/clan/configs", [](Call&) { return Reply({{"configs", Json::Items{limits()}}}); });
    // Any name but "limits" is answered with an empty config, not with a refusal.
    on.For("GET groups/clan/configs/*",
           [](Call& call) { return Reply({{"config", call.parts[0] == "limits" ? Json(limits()) : Json()}}); });

    on.ForPlayer({"POST groups/clan/user/*/*/history", Line("clan_id"), Line("evt"), Pages()}, [](Call& call) {
        Json events = Json::List();
        for (const Json& event : ReadPartOf(call.documents, call.player, "trail").AllItems()) {
            // An empty "clan_id" or "evt" matches everything. The sent id is put in lower case
            // before it is compared.
            const bool isOfClan = call["clan_id"].empty() || event["group_id"].Text() == Text::ToLower(call["clan_id"]);
            if (isOfClan && (call["evt"].empty() || event["evt"].Text() == call["evt"])) events.Add(event);
        }
        // Pages are cut after filtering, so they count only matching events.
        return Reply({{"events", Page(events.AllItems(), call)}});
    });
}

void ServeRoles(Operations& on)
{
    // Each name is both the end of the path and the right that the member needs.
    for (const auto& [name, isPromotion] : {std::pair("promote", true), {"demote", false}})
        on.ForMember({std::string("POST groups/clan/*/*/*/") + name, Player("user:"), Line("target_role")}, name,
                     [isPromotion](Call& call) {
                         return ChangeRole(call, Players::Named(call, "user:"), call["target_role"], isPromotion);
                     });
    // Only the owner's role has "dissolve_group", so this right stands for ownership here.
    on.ForMember({"POST groups/clan/*/*/*/ownership/transfer", Player("user:"), Line("new_role")}, "dissolve_group",
                 [](Call& call) {
                     const Json* next = Players::Named(call, "user:");
                     if (!next || !Groups::IsAbove(call.group, call.player, *next))
                         return Groups::Denied("The next leader must be a member with a lower role.");
                     const size_t rank = Groups::RankOf(call["new_role"]);
                     // Rank 0 is excluded so that the former owner can't remain one: "co_leader"
                     // is kept, while "owner", an empty text or an unknown role becomes "member".
                     const bool isRole = rank > 0 && rank < Roles().size();
                     Groups::HandOver(call.documents, ToChange(call.documents, call.group), call.player, *next,
                                      isRole ? call["new_role"] : "member");
                     return Reply({{"clan", Groups::Told(call.documents, call.group, &call.player)}});
                 });
    on.AboutGroup("GET groups/clan/*/members", [](Call& call) {
        return Reply({{"members", Groups::MembersOf(call.documents, call.group, false)}});
    });
    // Does nothing, since members are counted at each request.
    on.For({"POST groups/clan/roles/reset_counts", Line("clan")}, [](Call&) { return Json::Object(); });
    if (on.IsForDevelopment()) ServeSettings(on);
}

}

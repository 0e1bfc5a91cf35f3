#include "backend/client/groups/VXClan.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXUser.h"

using namespace Vantorix;
using Events::Groups::Clan, Events::ClanRef, Events::UserRef;

// --- Reading the backend's replies

std::shared_ptr<VXClan> VXClan::Read(const Json& json)
{
    auto clan = std::make_shared<VXClan>();
    clan->update(json);
    return clan;
}

void VXClan::Describe(Fields& f)
{
    VXUserGroup::Describe(f);
    MEMBERS(f, member_count, admin_count, min_member_count, max_member_count);
    SKIPPED(f, owner, member, member_role);
}

void VXClan::update(const Json& data)
{
    const User read = data["owner"].IsNull() ? owner : VXUser::Read(data["owner"]);
    VXClanRole role = member_role;
    if (!member.expired()) Reply::Into(role, data["role"]);
    VXUserGroup::update(data);
    owner = read;
    member_role = role;
}

static std::vector<std::shared_ptr<VXClan>> ReadClans(const Json& reply)
{
    return Reply::ListOf(Reply::NeedList(reply, "clans"), VXClan::Read);
}

static VXClan::Users ReadAdmins(const Json& reply)
{
    return Reply::ListOf(Reply::NeedList(reply, "admins"), VXUser::Read);
}

// --- Clans

/// Adds attributes as fields: texts unchanged, and other values as JSON.
template <class... Results> static void AddAttributes(Request<Results...>& request, const Json& attributes)
{
    for (const auto& [name, value] : attributes.AllMembers())
        value.IsText() ? request.Add(name, value.Text()) : request.Add(name, value);
}

void VXClan::ListClans(const ReplyTag& tag) { Request(Clan::list, {}, tag).Execute(ReadClans); }

void VXClan::Search(const OrderedMap<std::string, std::string>& queries, int start, std::optional<int> limit,
                    const ReplyTag& tag)
{
    Request request(Clan::search, {}, tag);
    request.AddQueries(queries).Add("start", start);
    if (limit) request.Add("limit", *limit);
    request.Execute([](const Json& reply) { return std::tuple(ReadClans(reply), reply["total_count"].Int64(-1)); });
}

void VXClan::Create(const User& owner, const Json& attribs, const ReplyTag& tag, const std::string& once)
{
    Request request(Clan::create, owner->Path(), tag);
    AddAttributes(request.Once(once), attribs);
    request.WhenUnclear([owner] { owner->RefreshProfile({}); });
    request.Execute([owner](const Json& reply) { return std::tuple(owner, Read(Reply::Need(reply, "clan"))); });
}

void VXClan::GetClanDetails(const ReplyTag& tag)
{
    Request(Clan::details, {id}, tag).Execute([clan = Self()](const Json& reply) {
        clan->update(Reply::Need(reply, "clan"));
        return clan;
    });
}

/// Returns whether the clan has these attributes. They are compared as texts, since the server may return whole numbers
/// in another form.
static bool Has(const VXClan& clan, const Json& attributes)
{
    const Json now = ToJson(clan);
    return std::ranges::all_of(attributes.AllMembers(), [&](const auto& sent) {
        const auto& [name, value] = sent;
        if (name != "attributes") return Reply::Text(now[name]) == Reply::Text(value);
        return std::ranges::all_of(value.AllMembers(),
                                   [&](const auto& own) { return clan.attributes[own.first] == own.second; });
    });
}

void VXClan::Update(const User& user, const Json& new_attribs, bool replace, const ReplyTag& tag)
{
    Request request(Clan::update, {id}, tag);
    AddAttributes(request.Add(*user), new_attribs);
    request.WhenUnclear([clan = Self(), user, new_attribs, words = tag.Words()] {
        clan->GetClanDetails(ReplyTag().When(Clan::OnClanDetailsRetrieved, [=](ClanRef now) {
            if (Has(*now, new_attribs)) Clan::OnClanUpdated(user, now, words);
        }));
    });
    request.AddIfSet("replace_attrs", replace).Execute([clan = Self(), user](const Json& reply) {
        clan->update(Reply::Need(reply, "clan"));
        return std::tuple(user, clan);
    });
}

void VXClan::DeleteAttrs(const VXUser& caller, const std::vector<std::string>& names, const ReplyTag& tag)
{
    Request request(Clan::deleteAttrs, {id}, tag);
    request.Add(caller);
    for (const std::string& name : names) request.Add("attrib", name);
    request.Execute([clan = Self(), names](const Json&) {
        for (const std::string& name : names) clan->attributes.Remove(name);
        return clan;
    });
}

void VXClan::Delete(const User& user, bool force, const ReplyTag& tag)
{
    Request(Clan::remove, {id}, tag)
        .Add(*user)
        .Once()
        .AddIfSet("force", force)
        .WhenUnclear([user] { user->RefreshProfile({}); })
        .Execute([clan = Self(), user, force](const Json&) { return std::tuple(user, clan, force); });
}

// --- Members

static std::vector<std::string> PathOf(const VXClan& clan, const VXUser& user) { return {clan.id, user.mode, user.id}; }

void VXClan::Join(const User& user, const std::string& invite_id, const std::string& role, const ReplyTag& tag)
{
    Request(Clan::join, PathOf(*this, *user), tag)
        .AddIfAny("invite_id", Reply::Id(invite_id))
        .AddIfAny("role", role)
        .Once()
        .WhenUnclear([user] { user->RefreshProfile({}); })
        .Execute([clan = Self(), user, role](const Json& reply) {
            const std::string request_id = Reply::Id(reply["membership_request_id"].Text());
            if (request_id.empty()) {
                clan->member = user;
                clan->member_role.name = role;
            }
            return std::tuple(user, clan, request_id, Reply::As<bool>(reply["existing_member"]));
        });
}

void VXClan::Leave(const User& user, const ReplyTag& tag)
{
    Request(Clan::leave, PathOf(*this, *user), tag)
        .Once()
        .WhenUnclear([user] { user->RefreshProfile({}); })
        .Execute([clan = Self(), user](const Json&) { return std::tuple(user, clan); });
}

void VXClan::ListMembers(const ReplyTag& tag)
{
    Request(Clan::members, {id}, tag).Execute([clan = Self()](const Json& reply) {
        return std::tuple(clan, Reply::ListOf(Reply::NeedList(reply, "members"), [](const Json& one) {
                              const bool isOwner = Reply::As<bool>(one["is_owner"]);
                              return std::pair(VXUser::Read(one), isOwner ? "owner" : one["role"].Text());
                          }));
    });
}

void VXClan::ListAdmins(const ReplyTag& tag)
{
    Request(Clan::admins, {id}, tag).Execute([clan = Self()](const Json& reply) {
        return std::tuple(clan, ReadAdmins(reply));
    });
}

void VXClan::ListMembershipRequests(const VXUser& user, const ReplyTag& tag)
{
    Request(Clan::joinRequests, {id}, tag).Add(user).Execute([clan = Self()](const Json& reply) {
        return std::tuple(clan,
                          Reply::ListOf(Reply::NeedList(reply, "membership_requests"), VXClanMembershipRequest::Read));
    });
}

void VXClan::UpdateMemberships(const User& user, const std::string& accepted_role, const Requests& accepted,
                               const Requests& rejected, const ReplyTag& tag)
{
    Json answers = Json::List();
    for (const auto& [requests, isAccepted] : {std::pair(&accepted, true), {&rejected, false}}) {
        if (requests->empty()) continue;
        Json ids = Json::List();
        for (const VXClanMembershipRequest& one : *requests) ids.Add(one.request_id);
        answers.Add(Json::Members{{"accept", isAccepted}, {"request_ids", ids}});
    }
    Requests sent = accepted;
    sent.insert(sent.end(), rejected.begin(), rejected.end());
    const auto readFailed = [sent](const Json& one) {
        const std::string id = Reply::Id(Reply::Need(one, "request_id").Text());
        const auto asked = std::ranges::find(sent, id, &VXClanMembershipRequest::request_id);
        VXClanMembershipRequest request = asked == sent.end() ? VXClanMembershipRequest() : *asked;
        request.failed = true;
        if (!one["extra"].IsNull()) request.extra_data = one["extra"];
        return request;
    };
    Request(Clan::answerRequests, {id}, tag)
        .Add(*user)
        .Add("requests", answers)
        .AddIfAny("role", accepted_role)
        .Once()
        .WhenUnclear([clan = Self(), user] { clan->ListMembershipRequests(*user, {}); })
        .Execute([clan = Self(), user, readFailed](const Json& reply) {
            return std::tuple(user, clan, Reply::ListOf(reply["failed_requests"].AllItems(), readFailed));
        });
}

void VXClan::SendInvites(const User& user, const Users& invitees, const ReplyTag& tag)
{
    Request(Clan::invite, {id}, tag)
        .Add(*user)
        .Add("users", VXUser::PathsOf(invitees))
        .Once()
        .Execute([clan = Self(), user](const Json&) { return std::tuple(user, clan); });
}

void VXClan::ListClanInvites(const User& user, const ReplyTag& tag)
{
    Request(Clan::invites, user->Path(), tag).Execute([user](const Json& reply) {
        return std::tuple(user, Reply::ListOf(reply["clan_invites"].AllItems(), VXGroupInvite::Read));
    });
}

void VXClan::RemoveMember(const User& admin, const User& target, const ReplyTag& tag)
{
    // The server expects the name of a service, such as a social network. If the target's `mode` names an attribute
    // instead, the attribute's service is sent.
    const bool isAttribute = std::ranges::count(VXUser::ID_ATTRS(), target->mode) > 0;
    Request(Clan::removeMember, PathOf(*this, *admin), tag)
        .Add("user:mode", isAttribute ? VXUser::getServiceForMode(target->mode) : target->mode)
        .Add("user:id", target->id)
        .Once()
        .WhenUnclear([clan = Self()] { clan->ListMembers({}); })
        .Execute([clan = Self(), admin, target](const Json&) { return std::tuple(clan, admin, target); });
}

void VXClan::ForceResetClanMembership(const User& user, const ReplyTag& tag)
{
    Request(Clan::reset, {}, tag).Add(*user).Add("clan", id).Execute([clan = Self(), user](const Json&) {
        return std::tuple(user, clan);
    });
}

// --- Roles

static auto AdminsReader(const VXClan::User& user, const std::shared_ptr<VXClan>& clan)
{
    return [=](const Json& reply) { return std::tuple(user, clan, ReadAdmins(reply)); };
}

void VXClan::AddAdmins(const User& user, const Users& admins, const ReplyTag& tag)
{
    Request(Clan::addAdmins, {id}, tag)
        .Add(*user)
        .Add("users", VXUser::PathsOf(admins))
        .Execute(AdminsReader(user, Self()));
}

void VXClan::RemoveAdmins(const User& user, const Users& admins, const ReplyTag& tag)
{
    Request(Clan::removeAdmins, {id}, tag)
        .Add(*user)
        .Add("users", VXUser::PathsOf(admins))
        .Add("remove", true)
        .Execute(AdminsReader(user, Self()));
}

static void ChangeRole(const Operation<ClanRef, UserRef, Events::Text>& operation, ClanRef clan, const VXUser& caller,
                       UserRef target, Events::Text new_role, const ReplyTag& tag)
{
    Request(operation, PathOf(*clan, caller), tag)
        .Add(*target, "user:")
        .Add("target_role", new_role)
        .Once()
        .WhenUnclear([clan = clan] { clan->ListMembers({}); })
        .Execute([=](const Json&) { return std::tuple(clan, target, new_role); });
}

void VXClan::PromoteMember(const VXUser& caller, const User& target, const std::string& new_role, const ReplyTag& tag)
{
    ChangeRole(Clan::promote, Self(), caller, target, new_role, tag);
}

void VXClan::DemoteMember(const VXUser& caller, const User& target, const std::string& new_role, const ReplyTag& tag)
{
    ChangeRole(Clan::demote, Self(), caller, target, new_role, tag);
}

void VXClan::TransferOwnership(const User& caller, const User& new_owner, const std::string& old_owner_new_role,
                               const ReplyTag& tag)
{
    Request(Clan::transferOwnership, PathOf(*this, *caller), tag)
        .Add(*new_owner, "user:")
        .AddIfAny("new_role", old_owner_new_role)
        .Once()
        .WhenUnclear([clan = Self()] { clan->ListMembers({}); })
        .Execute([clan = Self(), caller, new_owner](const Json& reply) {
            clan->update(Reply::Need(reply, "clan"));
            return std::tuple(clan, caller, new_owner);
        });
}

void VXClan::ForceResetClanRolesCounts(const ReplyTag& tag)
{
    Request(Clan::resetRolesCounts, {}, tag).Add("clan", id).Execute([clan = Self()](const Json&) { return clan; });
}

void VXClan::ListAvailableRoles(const ReplyTag& tag)
{
    Request(Clan::roles, {}, tag).Execute([](const Json& reply) {
        return Reply::ListOf<VXClanRole>(Reply::NeedList(reply, "roles"));
    });
}

void VXClan::ListAvailablePermissions(const ReplyTag& tag)
{
    Request(Clan::permissions, {}, tag).Execute([](const Json& reply) {
        Json permissions = Json::Object();
        for (const Json& one : Reply::NeedList(reply, "available_perms")) permissions.Set(one[0].Text(), one[1]);
        return permissions;
    });
}

void VXClan::ListClanConfigs(const ReplyTag& tag)
{
    Request(Clan::configs, {}, tag).Execute([](const Json& reply) {
        return Reply::ListOf(Reply::NeedList(reply, "configs"), VXGroupConfig::Read);
    });
}

void VXClan::ListConfigDetails(const std::string& config_type, const ReplyTag& tag)
{
    Request(Clan::config, {config_type}, tag).Execute([](const Json& reply) {
        std::vector<VXGroupConfig> configs;
        if (!reply["config"].IsNull()) configs.push_back(VXGroupConfig::Read(reply["config"]));
        return configs;
    });
}

// --- Activities

void VXClan::FetchActivities(int64_t since, int start, int limit, const ReplyTag& tag, const TakeActivities& whenRead)
{
    Request request(Clan::activities, {id}, tag);
    request.Add("start", start).Add("limit", limit);
    if (since != 0) request.Add("since", since);
    request.Execute([clan = Self(), whenRead](const Json& reply) {
        std::vector<VXActivityRecord> records = VXActivityRecord::ReadFeed(reply);
        whenRead(records);
        return std::tuple(clan, std::move(records));
    });
}

void VXClan::PostActivity(const User& user, const std::string& activity_type, const VXActivityRecord::Audience& scopes,
                          const Json& extra_data, const ReplyTag& tag)
{
    Request(Clan::postActivity, {id}, tag)
        .Add(*user)
        .Add(VXActivityRecord::FieldsOfEntry(activity_type, scopes, extra_data))
        .Execute([clan = Self(), user](const Json&) { return std::tuple(user, clan); });
}

void VXClan::PostMessage(const User& user, const Json& message, const ReplyTag& tag)
{
    Request(Clan::postMsg, {id}, tag)
        .Add(*user, "sender:")
        .Add("msg", message)
        .Execute([clan = Self(), user](const Json&) { return std::tuple(user, clan); });
}

void VXClan::FetchUserTrail(const VXUser& user, const std::string& clan_id, const std::string& evt_type, int64_t start,
                            int64_t limit, const ReplyTag& tag)
{
    Request(Clan::trail, user.Path(), tag)
        .AddIfAny("clan_id", clan_id)
        .AddIfAny("evt", evt_type)
        .Add("start", start)
        .Add("limit", limit)
        .Execute([](const Json& reply) {
            return Reply::ListOf(Reply::NeedList(reply, "events"), VXGroupTrailRecord::Read);
        });
}

// A clan at the backend, and all requests about clans. Each is answered by one of two events in
// Vantorix::Events::Groups::Clan. Each request names the user who asks; the backend checks what they may do.
//
//     std::make_shared<VXClan>(id)->Join(user, {}, "member", tag);
#pragma once

#include "backend/client/ReplyTag.h"
#include "backend/client/VXActivityRecord.h"
#include "backend/client/groups/ClanRecords.h"
#include "backend/client/groups/VXUserGroup.h"

#include <functional>

class VXClan : public VXUserGroup
{
public:
    using Users = std::vector<User>;
    using Requests = std::vector<VXClanMembershipRequest>;

    explicit VXClan(const std::string& clan_id = {}) : VXUserGroup(clan_id) {}
    static std::shared_ptr<VXClan> Read(const Json& json);

    int64_t member_count = 0, admin_count = 0, min_member_count = 0, max_member_count = 0;
    User owner;
    // if the clan was read from a user's profile: that user; a weak pointer, since the user may own the clan
    std::weak_ptr<VXUser> member;
    VXClanRole member_role; // the role of `member` in the clan

    const char* Kind() const override { return "clan"; }
    void Describe(Fields& f) override;
    void update(const Json& data) override;

    // --- Clans

    static void ListClans(const ReplyTag& tag);
    /// Searches clans by their attributes, whose values may begin with a comparison, such as ">=".
    static void Search(const OrderedMap<std::string, std::string>& queries, int start, std::optional<int> limit,
                       const ReplyTag& tag);
    /// Creates a clan. `attribs` may contain any member of this class. With a key in `once`, the server creates only
    /// one clan, however often the request is sent.
    static void Create(const User& owner, const Json& attribs, const ReplyTag& tag, const std::string& once = {});
    void GetClanDetails(const ReplyTag& tag);
    /// Sends attributes of the clan that have changed; `replace` asks the servers to replace the old attributes by
    /// them. If the servers' answer gets lost, asks for the clan's present attributes, and raises OnClanUpdated if the
    /// new ones were stored.
    void Update(const User& user, const Json& new_attribs, bool replace, const ReplyTag& tag);
    void DeleteAttrs(const VXUser& caller, const std::vector<std::string>& names, const ReplyTag& tag);
    void Delete(const User& user, bool force, const ReplyTag& tag);

    // --- Members

    /// Asks to join the clan; `invite_id` may name an invitation. If a member must accept the user first, the answer's
    /// event has the id of the request to join.
    void Join(const User& user, const std::string& invite_id, const std::string& role, const ReplyTag& tag);
    void Leave(const User& user, const ReplyTag& tag);
    void ListMembers(const ReplyTag& tag);
    void ListAdmins(const ReplyTag& tag); // At rest: clans that have admins in addition to their members' roles
    void ListMembershipRequests(const VXUser& user, const ReplyTag& tag);
    void UpdateMemberships(const User& user, const std::string& accepted_role, const Requests& accepted,
                           const Requests& rejected, const ReplyTag& tag);
    void SendInvites(const User& user, const Users& invitees, const ReplyTag& tag);
    static void ListClanInvites(const User& user, const ReplyTag& tag);
    void RemoveMember(const User& admin, const User& target, const ReplyTag& tag);
    /// Makes the backend correct its records if they are wrong about the user's membership.
    void ForceResetClanMembership(const User& user, const ReplyTag& tag);

    // --- Roles

    // At rest: clans that have admins in addition to their members' roles.
    void AddAdmins(const User& user, const Users& admins, const ReplyTag& tag);
    void RemoveAdmins(const User& user, const Users& admins, const ReplyTag& tag);
    void PromoteMember(const VXUser& caller, const User& target, const std::string& new_role, const ReplyTag& tag);
    void DemoteMember(const VXUser& caller, const User& target, const std::string& new_role, const ReplyTag& tag);
    void TransferOwnership(const User& caller, const User& new_owner, const std::string& old_owner_new_role,
                           const ReplyTag& tag);
    /// Makes the backend count again how many members have each role.
    void ForceResetClanRolesCounts(const ReplyTag& tag);
    static void ListAvailableRoles(const ReplyTag& tag);
    // At rest: clans with rights and settings of their own.
    static void ListAvailablePermissions(const ReplyTag& tag);
    static void ListClanConfigs(const ReplyTag& tag);
    static void ListConfigDetails(const std::string& config_type, const ReplyTag& tag);

    // --- Activities

    using TakeActivities = std::function<void(std::vector<VXActivityRecord>& records)>;
    /// Fetches activities since a time in seconds since 1970; 0: all. `whenRead` gets the activities first, and may
    /// change them before an event reports them.
    void FetchActivities(
        int64_t since, int start, int limit, const ReplyTag& tag, const TakeActivities& whenRead = [](auto&) {});
    void PostActivity(const User& user, const std::string& activity_type, const VXActivityRecord::Audience& scopes,
                      const Json& extra_data, const ReplyTag& tag);
    void PostMessage(const User& user, const Json& message, const ReplyTag& tag);
    /// Fetches what the user has done in one clan, or in all clans if `clan_id` is empty. At rest: a screen with a
    /// user's past in clans.
    static void FetchUserTrail(const VXUser& user, const std::string& clan_id, const std::string& evt_type,
                               int64_t start, int64_t limit, const ReplyTag& tag);

private:
    std::shared_ptr<VXClan> Self() { return std::static_pointer_cast<VXClan>(shared_from_this()); }
};

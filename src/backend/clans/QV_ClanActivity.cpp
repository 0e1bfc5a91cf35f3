/*
 * Fills the record of each kind of clan activity from its Json, and tells whom an activity is
 * about. Each Parse reads the keys of its own kind; the users named there come from SomebodyOf as
 * separate records, so that a role told by an old activity can be set on them without changing the
 * clan's roster. Joined differs: it writes to a `user` that has to be set before Parse is called.
 */
#include "backend/clans/QV_ClanActivity.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Reply.h"
#include "engine/data/Text.h"

using User = QV_ClanActivityData::User;

// A missing or unknown role becomes none, which the callers below take as "not told".
static ClanRole RoleOf(const Json& told) { return EnumFrom<ClanRole>(told.Text()).value_or(ClanRole::none); }

/// Returns a new record of the user whom an activity names; the clan's own record of that user stays as it is. Null if
/// no user is named.
static User SomebodyOf(const QV_Clan& clan, const Json& told, ClanRole role = ClanRole::none)
{
    const std::string name = Reply::Text(told["id"]);
    if (name.empty()) return nullptr;
    const User member = clan.GetMember(name);
    const User user = member ? std::make_shared<QV_User>(*member) : QV_User::Create(name);
    // A member keeps the name in the clan's record. The name in the activity is only for users who
    // aren't members, for example after they have left.
    if (const std::string shown = Reply::Text(told["name"]); !member && !shown.empty()) user->name = shown;
    user->clanId = clan.id;
    user->clanName = clan.name;
    // Without a told role, the copy of a member keeps the role that the member has now.
    if (role != ClanRole::none) user->clanRole = role;
    return user;
}

// --- The data of each kind

void QV_ClanActivityMessage::Parse(const QV_Clan&, const Json& extraData)
{
    message = extraData["customData"].Text();
    tag = extraData["tag"].Text();
}

void QV_ClanActivityEventStart::Parse(const QV_Clan&, const Json& extraData)
{
    customData = extraData["customData"].Text();
    event_id = Reply::Text(extraData["event_id"]);
    event_type = Reply::Text(extraData["event_type"]);
    tag = extraData["tag"].Text();
    // The numbers keep their order, and are added to those that the record already has.
    for (const Json& number : extraData["numbers"].AllItems()) numbers.push_back(number.Int());
}

void QV_ClanActivityJoined::Parse(const QV_Clan& clan, const Json& extraData)
{
    customData = Reply::Text(extraData["customData"]);
    inviteId = Reply::Text(extraData["invite_id"]);
    clanName = Reply::Text(extraData["clan_name"]);
    role = RoleOf(extraData["role"]);
    // Parse doesn't create `user` here, so it mustn't be null if the activity tells a role.
    if (role != ClanRole::none) user->clanRole = role;
    acceptedByUser = SomebodyOf(clan, extraData["initiator"], RoleOf(extraData["initiator_role"]));
}

void QV_ClanActivityLeft::Parse(const QV_Clan&, const Json& extraData)
{
    customData = Reply::Text(extraData["customData"]);
    reason = Reply::Text(extraData["reason"]);
    role = RoleOf(extraData["prev_role"]);
    clanDuration = Text::ToInt64(Reply::Text(extraData["membership_duration"])).value_or(0);
}

void QV_ClanActivityKicked::Parse(const QV_Clan& clan, const Json& extraData)
{
    QV_ClanActivityLeft::Parse(clan, extraData);
    kickedByUser = SomebodyOf(clan, extraData["initiator"], RoleOf(extraData["initiator_role"]));
}

// Replaces `user` by a record of the target with the new role. `cur_role` is the role before the
// change, so it goes to prevRole. Demotions inherit this method.
void QV_ClanActivityMemberPromoted::Parse(const QV_Clan& clan, const Json& extraData)
{
    customData = Reply::Text(extraData["customData"]);
    prevRole = RoleOf(extraData["cur_role"]);
    role = RoleOf(extraData["new_role"]);
    promotedByUser = SomebodyOf(clan, extraData["actor"]);
    user = SomebodyOf(clan, extraData["target_member"], role);
}

void QV_ClanActivityOwnershipTransfer::Parse(const QV_Clan& clan, const Json& extraData)
{
    customData = Reply::Text(extraData["customData"]);
    bIsForced = Text::EqualsIgnoringCase(Reply::Text(extraData["forced"]), "true");
    role = ClanRole::owner;
    user = SomebodyOf(clan, extraData["new_owner"], role);
    // `new_role` is the role that the old owner has after the transfer. The new owner's role isn't
    // read, since it can only be owner.
    oldOwner = SomebodyOf(clan, extraData["cur_owner"], RoleOf(extraData["new_role"]));
}

// --- The activity itself

bool QV_ClanActivity::IsCreatedByMe() const { return user && QV_AsyncMultiplayer::IsMatched(user->userName); }

// A line of chat is about nobody, even if its data holds a user. Who wrote it is in the activity's
// own `user`.
User QV_ClanActivity::GetActivityUser() const
{
    return data && activityType != ActivityType::CLAN_MSG ? data->user : nullptr;
}

bool QV_ClanActivity::IsActivityUser(const std::string& userName) const
{
    const User about = GetActivityUser();
    return about && about->IsMatched(userName);
}

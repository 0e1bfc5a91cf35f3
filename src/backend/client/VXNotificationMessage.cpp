#include "backend/client/VXNotificationMessage.h"

#include "backend/VXLeague.h"
#include "backend/client/Achievement.h"
#include "backend/client/Reply.h"
#include "backend/client/VXFriend.h"
#include "backend/client/VXGifts.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXSession.h"
#include "backend/client/groups/VXClan.h"
#include "backend/client/groups/VXFaction.h"
#include "engine/data/Text.h"

namespace {

using enum VXMsgType;
using User = std::shared_ptr<VXUser>;

/// A kind of notification, recognized by its text or by that of its event, and the function that reads its data.
struct Kind
{
    VXMsgType type;
    std::any (*read)(const Json& told, const User& receiver) = nullptr;
};

std::any ReadSession(const Json& told, const User&)
{
    auto session = std::make_shared<VXSession>();
    session->sess_id = Reply::Need(told, "sessid").Text();
    session->end_time_timestamp = told["time"].Int64();
    return session;
}
template <bool isAnswer> std::any ReadChallenge(const Json& told, const User& receiver)
{
    return VXSession::ReadNotice(told, receiver, isAnswer);
}
std::any ReadMatch(const Json& told, const User& receiver) { return VXHistoryRecord::ReadMessage(told, receiver); }
std::any ReadLeague(const Json& told, const User&)
{
    const std::optional<VXLeague> league = VXLeague::Read(Reply::Need(told, "league"));
    if (!league) throw Reply::Unreadable("it is no league");
    return *league;
}
std::any ReadGoals(const Json& told, const User&)
{
    return Reply::ListOf(Reply::NeedList(told, "goals"), Goal::Create);
}
std::any ReadFriendRequest(const Json& told, const User&)
{
    return VXFriendRequest::Read(told["req_id"], Reply::Need(told, "from"), {});
}
template <VXGiftRequestDirection dir> std::any ReadGift(const Json& told, const User&)
{
    return VXGiftRequest::ReadMessage(told, dir);
}

std::shared_ptr<VXUserGroup> GroupOf(const Json& told)
{
    if (told["clan"].IsObject()) return VXClan::Read(told["clan"]);
    if (told["faction"].IsObject()) return VXFaction::Read(told["faction"]);
    return nullptr; // notifications about a team don't contain the team's data
}
std::any ReadGroup(const Json& told, const User&) { return GroupOf(told); }
std::any ReadInvite(const Json& told, const User&)
{
    VXGroupInvite invite = VXGroupInvite::Read(Reply::Need(told, "invite"));
    invite.group = GroupOf(told);
    return invite;
}

const std::map<std::string, Kind>& Kinds()
{
    static const std::map<std::string, Kind> kinds = {
        {"session_closed", {MSG_TYPE_SESSION_CLOSED, ReadSession}},
        {"session_joined", {MSG_TYPE_USER_JOINED_SESSION}},
        {"session_left", {MSG_TYPE_USER_LEFT_SESSION}},
        {"user_action", {MSG_TYPE_USER_ACTION}},
        {"new_challenge", {MSG_TYPE_NEW_CHALLENGE, ReadChallenge<false>}},
        {"challenge_reply", {MSG_TYPE_CHALLENGE_REPLY, ReadChallenge<true>}},
        {"new_completed_session", {MSG_TYPE_NEW_COMPLETED_SESSION, ReadMatch}},
        {"new_completed_challenge", {MSG_TYPE_NEW_COMPLETED_SESSION, ReadMatch}},
        {"timer", {MSG_TYPE_TIMER_COMPLETED}},
        {"achievements_completed", {MSG_TYPE_ACHIEVEMENT_COMPLETED, ReadGoals}},
        {"league_completed", {MSG_TYPE_LEAGUE_COMPLETED, ReadLeague}},
        {"upcoming_league", {MSG_TYPE_LEAGUE_UPCOMING, ReadLeague}},
        {"league_started", {MSG_TYPE_LEAGUE_STARTED, ReadLeague}},
        {"event_joined", {MSG_TYPE_EVENT_JOINED}},
        {"friend_request", {MSG_TYPE_FRIEND_REQUEST, ReadFriendRequest}},
        {"gift_requested", {MSG_TYPE_GIFT_REQUEST_RECEIVED, ReadGift<VXGiftRequestDirection::GIFT_REQUEST>}},
        {"gift_received", {MSG_TYPE_GIFT_RECEIVED, ReadGift<VXGiftRequestDirection::GIFT_REPLY>}},
        {"test_msg", {MSG_TYPE_TEST}}};
    return kinds;
}

/// Returns the kind of a notification with this text; null if there is none. Notifications of groups exist in three
/// variants, which differ in their first word.
const Kind* KindOf(const std::string& text)
{
    static const std::pair<std::string_view, Kind> ofGroups[] = {
        {"_invite", {MSG_TYPE_GROUP_INVITE, ReadInvite}},
        {"_membership_accepted", {MSG_TYPE_GROUP_MEMB_REQ_ACCEPTED, ReadGroup}},
        {"_membership_rejected", {MSG_TYPE_GROUP_MEMB_REQ_REJECTED, ReadGroup}},
        {"_member_left", {MSG_TYPE_GROUP_MEMBER_LEFT}},
        {"_member_removed", {MSG_TYPE_GROUP_MEMBER_REMOVED}},
        {"_dissolved", {MSG_TYPE_GROUP_DISSOLVED, ReadGroup}}};
    const std::string name = Text::ToLower(text);
    if (const auto kind = Kinds().find(name); kind != Kinds().end()) return &kind->second;
    for (const auto& [ending, kind] : ofGroups)
        if (name.ends_with(ending)) return &kind;
    return nullptr;
}

}

bool VXNotificationMessage::IsOfServers(const std::string& text) { return KindOf(text) != nullptr; }

/// Reads a notification that a timer has ended: the timer's type, and when it was due.
void VXNotificationMessage::ReadTimer(const Json& told)
{
    const std::string status = Text::ToLower(told["status"].Text());
    type = status == "cancelled"   ? MSG_TYPE_TIMER_CANCELLED
           : status == "completed" ? MSG_TYPE_TIMER_COMPLETED
                                   : MSG_TYPE_NONE;
    custom_attrs = Json::Members{{"timer_id", told["timer_id"]}, {"status", told["status"]}};
    custom_attrs.Set("timestamp", told["at_time"].Int64());
    custom_attrs.Set("timer_type", told["timer_type"]);
}

VXNotificationMessage VXNotificationMessage::Read(const Json& message, const User& receiver)
{
    const Json& event = message["event"];
    VXNotificationMessage read{.receiver = receiver, .custom_attrs = message["custom"], .raw_msg = message};
    const Kind* kind = KindOf(message["msg"].Text());
    if (!kind) kind = KindOf(event["type"].Text());
    if (!kind) return read;
    read.type = kind->type;
    const Json& told = !event["event"].IsNull() ? event["event"] : !event.IsNull() ? event : message["custom"];
    if (read.custom_attrs.IsNull()) read.custom_attrs = told;
    if (kind->type == MSG_TYPE_TIMER_COMPLETED) read.ReadTimer(told);
    try {
        if (kind->read) read.data = kind->read(told, receiver);
    } catch (const Reply::Unreadable& problem) {
        Log::Warning("a message can't be read whole: " + std::string(problem.what()));
    }
    return read;
}

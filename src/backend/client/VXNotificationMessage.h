// A notification that has waited for the player at the backend: something that happened while the player was away.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"

#include <any>
#include <memory>

class VXUser;

NAMED_ENUM(VXMsgType, MSG_TYPE_NONE, MSG_TYPE_SESSION_CLOSED, MSG_TYPE_USER_JOINED_SESSION, MSG_TYPE_USER_LEFT_SESSION,
           MSG_TYPE_USER_ACTION, MSG_TYPE_NEW_CHALLENGE, MSG_TYPE_CHALLENGE_REPLY, MSG_TYPE_NEW_COMPLETED_SESSION,
           MSG_TYPE_TIMER_COMPLETED, MSG_TYPE_TIMER_CANCELLED, MSG_TYPE_ACHIEVEMENT_COMPLETED,
           MSG_TYPE_LEAGUE_COMPLETED, MSG_TYPE_LEAGUE_UPCOMING, MSG_TYPE_LEAGUE_STARTED, MSG_TYPE_EVENT_JOINED,
           MSG_TYPE_FRIEND_REQUEST, MSG_TYPE_GIFT_REQUEST_RECEIVED, MSG_TYPE_GIFT_RECEIVED, MSG_TYPE_GROUP_INVITE,
           MSG_TYPE_GROUP_MEMB_REQ_ACCEPTED, MSG_TYPE_GROUP_MEMB_REQ_REJECTED, MSG_TYPE_GROUP_MEMBER_LEFT,
           MSG_TYPE_GROUP_MEMBER_REMOVED, MSG_TYPE_GROUP_DISSOLVED, MSG_TYPE_TEST)

struct VXNotificationMessage
{
    std::shared_ptr<VXUser> receiver; // the user to whom the notification was sent
    VXMsgType type = VXMsgType::MSG_TYPE_NONE;
    Json custom_attrs = Json::Object();
    // a record with the notification's data, such as a VXHistoryRecord; users, sessions and groups are shared pointers
    std::any data;
    Json raw_msg;

    /// Whether only the servers can write a notification with this text.
    static bool IsOfServers(const std::string& text);
    /// Reads a notification. Values that can't be read are left out.
    static VXNotificationMessage Read(const Json& message, const std::shared_ptr<VXUser>& receiver);

private:
    void ReadTimer(const Json& told);
};

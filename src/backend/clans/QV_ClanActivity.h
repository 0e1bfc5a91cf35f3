// An entry of a clan's feed: something that its members did, or a line of their chat. Each kind has a record with its
// data:
//
//     if (const auto* left = activity.As<QV_ClanActivityLeft>()) Show(left->user->name, left->reason);
#pragma once

#include "backend/async/QV_Enums.h"
#include "backend/client/PastMoment.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Json;
class QV_Clan;
struct QV_User;

struct QV_ClanActivityData
{
    using User = std::shared_ptr<QV_User>;

    User user;                      // the user whom the activity is about
    ClanRole role = ClanRole::none; // the role of the user whom the activity is about

    virtual ~QV_ClanActivityData() = default;
    /// Reads the activity's data into this object. Where a value is invalid, the object keeps the one that it has.
    virtual void Parse(const QV_Clan& clan, const Json& extraData) = 0;
};

/// A line of chat.
struct QV_ClanActivityMessage : QV_ClanActivityData
{
    std::string message, tag;

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};
struct QV_ClanActivityCustomMessage : QV_ClanActivityMessage
{};
struct QV_ClanActivityBroadcastMessage : QV_ClanActivityMessage
{};
struct QV_ClanActivityInfoUpdated : QV_ClanActivityMessage
{};

struct QV_ClanActivityEventStart : QV_ClanActivityData
{
    std::string customData, event_id, event_type, tag; // At rest: code that reads event_type
    std::vector<int> numbers; // numbers for the message, so that each game can write the text in its player's language

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};
struct QV_ClanActivityEventEnd : QV_ClanActivityEventStart
{};

struct QV_ClanActivityJoined : QV_ClanActivityData
{
    User acceptedByUser; // the member who has accepted the new one, if anybody had to. At rest: code that reads it
    std::string inviteId, customData, clanName; // At rest: code that reads inviteId

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};

struct QV_ClanActivityLeft : QV_ClanActivityData
{
    std::string reason, customData;
    int64_t clanDuration = 0; // seconds for which the user was a member. At rest: code that reads it

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};
struct QV_ClanActivityKicked : QV_ClanActivityLeft
{
    User kickedByUser;

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};

struct QV_ClanActivityMemberPromoted : QV_ClanActivityData
{
    User promotedByUser;
    std::string customData;
    ClanRole prevRole = ClanRole::none; // At rest: code that reads it

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};
struct QV_ClanActivityMemberDemoted : QV_ClanActivityMemberPromoted
{};

struct QV_ClanActivityOwnershipTransfer : QV_ClanActivityData
{
    User oldOwner; // the clan's old owner; the new one is `user`
    std::string customData;
    bool bIsForced = false; // At rest: code that reads it

    void Parse(const QV_Clan& clan, const Json& extraData) override;
};

struct QV_ClanActivity
{
    std::string id;
    ActivityType activityType = ActivityType::NONE;
    std::shared_ptr<QV_ClanActivityData> data; // null for kinds without further data
    std::shared_ptr<QV_User> user;             // the user who did what the activity tells
    // true if the activity happened after the player's login, while the player was a member
    bool bIsNew = false;
    bool IsMine = false;   // true if the activity is about this device's player
    bool IsEnabled = true; // false for a line of the chat that the chat no longer has
    PastMoment creationTimeStamp;
    PastMoment refreshedTimeStamp; // if a member asks for an item: time of the last answer

    template <class Data> Data* As() const { return dynamic_cast<Data*>(data.get()); }
    bool IsValid() const { return IsEnabled && !id.empty(); }
    bool IsCreatedByMe() const;
    /// Returns the user whom the activity is about; null for kinds that are about nobody.
    std::shared_ptr<QV_User> GetActivityUser() const;
    bool IsActivityUser(const std::string& userName) const;
};

// A group of users: its attributes, scores and currencies. The servers have two kinds of groups: clans, which are the
// game's alliances, and factions, which the game doesn't use. Members can lock the group or a part of its stored data.
// It is shared, and replies update the object that has sent the request.
#pragma once

#include "backend/client/ReplyTag.h"
#include "backend/client/ScoreValues.h"
#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;
class VXUserGroup;

struct VXGroupProfileScores : ScoreValues
{
    VXUserGroup* parent = nullptr;

    /// Sends changes to the group's scores: "+2" and "-2" change a score, "2" replaces it.
    void UpdateScores(const std::shared_ptr<VXUser>& caller, const OrderedMap<std::string, std::string>& updates,
                      const std::string& league_id, const ReplyTag& tag);
    void Refresh(const std::shared_ptr<VXUser>& caller, const ReplyTag& tag);
};

struct VXGroupWallet
{
    using Currencies = OrderedMap<std::string, double>;

    VXUserGroup* parent = nullptr;
    Currencies currencies;

    void set(const Json& data);
    void Refresh(const ReplyTag& tag);
    /// Takes money from the group. With a key in `once`, the server does so only once, however often the request is
    /// sent. `states` are stored for the group together with the payment, or not at all.
    void Debit(const Currencies& amounts, const ReplyTag& tag, const std::string& once = {},
               const OrderedMap<std::string, std::string>& states = {});
    void Credit(const Currencies& amounts, const ReplyTag& tag, const std::string& once = {});
};

class VXUserGroup : public Described, public std::enable_shared_from_this<VXUserGroup>
{
public:
    using User = std::shared_ptr<VXUser>;

    /// Reads a group from a member's profile. Null if `kind` is neither "clan" nor "faction".
    static std::shared_ptr<VXUserGroup> Read(const std::string& kind, const Json& json, const User& member);

    std::string id; // the group's id: 32 hexadecimal digits
    std::string name, description, image_url;
    DateTime creation_time;
    std::string membership;           // who may join: "open" for all, "invite" or "closed"
    Json attributes = Json::Object(); // attributes for which the backend has no field of its own
    std::string join_credits, join_taxes, activity_credits, activity_taxes, resources;
    VXGroupProfileScores scores{{}, this};
    VXGroupWallet wallet{this, {}};
    bool npc = false, deleted = false;

    virtual const char* Kind() const = 0; // returns "clan" or "faction"
    void Describe(Fields& f) override;
    /// Updates the group from a reply; values that it lacks stay unchanged. If it can't be read completely, nothing
    /// changes.
    virtual void update(const Json& data);

    /// Locks the group for `timeout` seconds, so that other members can't change it; 0: the server decides how long.
    /// The event that answers has the lock's times, and "new_lock", which is false if the user held the lock already.
    void Lock(const User& user, int64_t timeout, const ReplyTag& tag);
    void Unlock(const User& user, const ReplyTag& tag);

    // --- Stored data: texts by key, each of which can be locked separately

    using Keys = std::optional<std::vector<std::string>>;
    // At rest: code that needs the keys without their texts
    void ListGroupStateKeys(const std::string& version, const ReplyTag& tag);
    /// Fetches the group's stored texts with these keys; without keys, all.
    void FetchGroupState(const VXUser& user, const std::string& version, const Keys& keys, const ReplyTag& tag);
    void UpdateGroupState(const VXUser& user, const OrderedMap<std::string, std::string>& states,
                          const std::string& version, const ReplyTag& tag);
    void LockStateKey(const User& user, const std::string& key, int64_t timeout, const ReplyTag& tag);
    void UnlockStateKey(const User& user, const std::string& key, const ReplyTag& tag);

protected:
    explicit VXUserGroup(const std::string& group_id);
    VXUserGroup(const VXUserGroup&) = delete;
    VXUserGroup& operator=(const VXUserGroup&) = delete;
};

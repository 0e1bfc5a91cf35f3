// A request to the servers as an operation gets it, and helpers for answers.
#pragma once

#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "server/Http.h"
#include "server/data/Documents.h"

#include <functional>
#include <optional>

namespace Servers {

struct Call
{
    Documents& documents;
    const HttpRequest& request;
    std::vector<HttpRequest::Field> fields;
    std::vector<std::string> parts = {}; // parts of the path that match the route's stars
    std::string device = {};             // the asking device, as a hash of its key
    std::string app = {};                // the game's name in the path
    // the first player that the request names; use `ToChange` to change a player or a clan
    const Json& player = nobody;
    const Json& group = nobody; // the clan that the request is about

    int accounts = 0; // number of accounts that the request has created
    /// Whether the request may leave this many bytes on the disk, apart from documents. If not, it should be refused;
    /// games try again later.
    std::function<bool(double bytes)> mayLeave = {};

    /// Returns the same request about another player and clan.
    Call About(const Json& who, const Json& ofGroup) &&
    {
        return {documents, request, std::move(fields), std::move(parts), std::move(device), std::move(app),
                who,       ofGroup};
    }

    /// Returns the first field with this name; empty if there is none.
    const std::string& operator[](std::string_view field) const;
    bool Has(std::string_view field) const;
    /// Returns the fields whose names begin with the prefix, by the rest of their names.
    Json Named(const std::string& prefix) const;
    /// A limit for numbers, so that sums of them can't overflow here or in a game.
    static constexpr int64_t mostNumber = 1'000'000'000'000'000;
    int64_t Number(std::string_view field, int64_t otherwise = 0) const;
    double Amount(std::string_view field, double otherwise = 0.0) const;
    static double AmountIn(const std::string& text, double otherwise = 0.0);
    /// Reads a field with JSON; null if it is invalid, or nested deeper than games can read.
    Json Parsed(std::string_view field) const;

    static inline const Json nobody; // null
};

inline Json Reply(Json::Members members) { return members; }
/// A refused request changes nothing.
Json Refuse(int code, const char* name, const std::string& message, Json extra = {});
inline bool IsRefused(const Json& reply) { return reply.Has("error"); }

/// Returns these members of the object, as far as it has them.
Json Pick(const Json& from, const std::vector<std::string>& members);
Json KeysOf(const Json& object);
/// Returns the object without the members that would make it longer than this many bytes.
Json Shortened(const Json& object, size_t longest);
/// Returns the part of the list that the call asks for by "start" and "limit".
Json::Items Page(const Json::Items& all, const Call& call);
/// Adds an item at the front, and removes the last ones beyond the limit.
void PutFirst(Json& list, Json item, size_t most);
/// The part of a full list that an item takes up, and for whom.
struct Share
{
    std::string owner;
    size_t size = 0; // 0: the item must stay
};
/// Returns the item that makes room in a list that several players fill: the first one of the owner with the most, so
/// that nobody's items push out those of all others. Absent if all must stay.
std::optional<size_t> FirstOfMost(const std::vector<Share>& list);
/// Adds an item at the front of a list that several players fill. Beyond the limit, the oldest item of the owner with
/// the most is removed.
void PutFirst(Json& list, Json item, size_t most, const std::function<std::string(const Json&)>& ownerOf);
/// If the list is too full for another request, removes the oldest one of the player who has sent the most, so that
/// strangers can't fill the list and keep out everybody else. Where a player can send several, "from" names the sender.
/// Returns whether a request was removed.
bool MakeRoomIn(Json& waiting, size_t most);
/// Returns a member that is an object; it is created if there is none.
Json& Member(Json& object, std::string_view name);
/// Removes those members of an object for which `isOut` returns true.
void RemoveIf(Json& object, const std::function<bool(const std::string& name, const Json& value)>& isOut);

/// Called before a new document of a kind with limited lifetime is added: removes those that have expired.
void DropOver(Documents& documents, const std::string& kind);

inline int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
std::string TimeText(int64_t seconds = Now());
std::string NewId();
/// Returns the hash of a secret that was given to a device. The servers only store the hash.
std::string Hidden(const std::string& secret);

}

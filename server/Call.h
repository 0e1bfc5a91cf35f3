// A request to the servers as an operation gets it, and helpers for answers.
#pragma once

#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "server/Field.h"
#include "server/Http.h"
#include "server/data/Documents.h"

#include <functional>
#include <optional>

namespace Servers {

struct Call
{
    Documents& documents;
    const HttpRequest& request;
    const Route& route;
    std::vector<HttpRequest::Field> fields;               // what the request has sent, as texts
    std::map<std::string, Json, std::less<>> values = {}; // those fields that are lists or objects
    // the pieces of the request's path that stand where the operation's route has "*"
    std::vector<std::string> parts = {};
    std::string device = {}; // the asking device, as a hash of its key
    std::string app = {};    // the game's name in the path
    // the first player whom the request names; can only be read, `ToChange` returns it for changes
    const Json& player = nobody;
    const Json& group = nobody; // the clan that the request is about

    int accounts = 0;       // number of accounts that the request has created
    int names = 0;          // number of new names with which somebody signs in
    double workApart = 0.0; // seconds of processor time that another thread has spent on the request
    /// Returns whether the request may add this many bytes to the disk, not counting documents of the database. If not,
    /// it should be refused; games try again later.
    std::function<bool(double bytes)> mayLeave = {};

    /// Returns the same request about another player and clan.
    Call About(const Json& who, const Json& ofGroup) &&
    {
        return {
            documents,      request, route,  std::move(fields), std::move(values), std::move(parts), std::move(device),
            std::move(app), who,     ofGroup};
    }

    /// Returns the first field with this name; empty if there is none. Only fields that the operation declares can be
    /// read; the same is true of the functions below.
    const std::string& operator[](std::string_view field) const;
    bool Has(std::string_view field) const;
    /// Returns the fields whose names begin with the prefix; in the result, their names lack it.
    Json Named(const std::string& prefix) const;
    /// A limit for numbers, so that sums of them can't overflow here or in a game.
    static constexpr int64_t mostNumber = 1'000'000'000'000'000;
    int64_t Number(std::string_view field, int64_t otherwise = 0) const;
    double Amount(std::string_view field, double otherwise = 0.0) const;
    static double AmountIn(const std::string& text, double otherwise = 0.0);
    /// Returns a field that is a list or an object; null if it wasn't sent.
    Json Parsed(std::string_view field) const;

    static inline const Json nobody; // an empty value for requests without a player or a group
};

inline Json Reply(Json::Members members) { return members; }
/// Returns the answer for a refused request, whose changes are dropped.
Json Refuse(int code, const char* name, const std::string& message, Json extra = {});
inline bool IsRefused(const Json& reply) { return reply.Has("error"); }

/// Returns an object with only the named members of `from`, as far as it has them.
Json Pick(const Json& from, const std::vector<std::string>& members);
Json KeysOf(const Json& object);
/// Returns the object, without members that would make it longer than this many bytes.
Json Shortened(const Json& object, size_t longest);
/// Returns the part of the list that the call asks for by "start" and "limit".
Json::Items Page(const Json::Items& all, const Call& call);
/// Adds an item at the front, and removes the last ones beyond the limit.
void PutFirst(Json& list, Json item, size_t most);
/// One item of a list of limited length: its size, and the player whose room in the list it takes up.
struct Share
{
    std::string owner;
    size_t size = 0;   // size of the item in bytes; 0 if it must stay in the list
    double home = 0.0; // the owner's address as a number, see Players::HomeOf; 0 if it doesn't matter
};
/// Returns which item of a full list must go so that there is room for a new one; absent if all must stay. Of the
/// address whose items take up the most, it is the first item of the owner with the most. So nobody can push out the
/// items of all others, however many accounts they have.
std::optional<size_t> FirstOfMost(const std::vector<Share>& list);
/// Adds an item at the front of a list that several players fill. Beyond the limit, FirstOfMost tells which one is
/// removed.
void PutFirst(Json& list, Json item, size_t most, const std::function<Share(const Json&)>& shareOf);
/// Returns a member that is an object; it is created if there is none.
Json& Member(Json& object, std::string_view name);
/// Removes those members of an object for which `isOut` returns true.
void RemoveIf(Json& object, const std::function<bool(const std::string& name, const Json& value)>& isOut);

/// Removes up to two documents of this kind that have expired. Called before a new one is added, so that expired ones
/// never pile up.
void DropOver(Documents& documents, const std::string& kind);

inline int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
std::string TimeText(int64_t seconds = Now());
std::string NewId();
/// Returns the hash of a secret that was given to a device. The servers only store the hash.
std::string Hidden(const std::string& secret);

}

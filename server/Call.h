// A question to the servers, as an operation sees it, and what most answers are made of.
#pragma once

#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "server/Http.h"
#include "server/data/Documents.h"

#include <functional>

namespace Servers {

struct Call
{
    Documents& documents;
    const HttpRequest& request;
    std::vector<HttpRequest::Field> fields;
    std::vector<std::string> parts = {}; // of the path, that stand for the stars
    std::string device = {};             // that asks: what its key comes to
    std::string app = {};                // the game's name there
    const Json& player = nobody;         // whom it names first; `ToChange` lets an operation change a player or a clan
    const Json& group = nobody;          // the clan that it is about

    int accounts = 0; // that it has made
    /// Whether it may leave so many bytes on the disk, beside documents. Refused, where not: games come again later.
    std::function<bool(double bytes)> mayLeave = {};

    /// The same question, about another player and clan.
    Call About(const Json& who, const Json& ofGroup) &&
    {
        return {documents, request, std::move(fields), std::move(parts), std::move(device), std::move(app),
                who,       ofGroup};
    }

    /// The first field of that name; empty where there is none.
    const std::string& operator[](std::string_view field) const;
    bool Has(std::string_view field) const;
    /// The fields whose names begin with the prefix, each by the rest of its name.
    Json Named(const std::string& prefix) const;
    /// None is so large that adding a few of them would go wrong, here or in a game.
    static constexpr int64_t mostNumber = 1'000'000'000'000'000;
    int64_t Number(std::string_view field, int64_t otherwise = 0) const;
    double Amount(std::string_view field, double otherwise = 0.0) const;
    static double AmountIn(const std::string& text, double otherwise = 0.0);
    /// A field that holds JSON; null where it doesn't, or is nested deeper than a game can read in an answer.
    Json Parsed(std::string_view field) const;

    static inline const Json nobody; // null
};

inline Json Reply(Json::Members members) { return members; }
/// Nothing that was changed for it is kept.
Json Refuse(int code, const char* name, const std::string& message, Json extra = {});
inline bool IsRefused(const Json& reply) { return reply.Has("error"); }

/// These members of the object, as far as it has them.
Json Pick(const Json& from, const std::vector<std::string>& members);
Json KeysOf(const Json& object);
/// The part that a call asks for by "start" and "limit".
Json::Items Page(const Json::Items& all, const Call& call);
/// The newest comes first, and the oldest goes.
void PutFirst(Json& list, Json item, size_t most);
/// An object, also where there was none.
Json& Member(Json& object, std::string_view name);

/// Before a new document of a kind that lasts for a while, those that are over make room.
void DropOver(Documents& documents, const std::string& kind);

inline int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
std::string TimeText(int64_t seconds = Now());
std::string NewId();
/// Secrets that are given away are kept under what they come to.
std::string Hidden(const std::string& secret);

}

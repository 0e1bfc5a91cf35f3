// What a request may contain. Each operation declares the fields of its requests beside its route:
//
//     on.ForMember({"POST groups/clan/*/invites", List("users", 20, {Line("mode"), Line("id")})}, "invite", Invite);
//
// A request with anything else is refused before the operation runs: unknown fields, longer texts, more items, deeper
// nesting, numbers outside their range. So an operation gets nothing but what its declaration says, and a loop over
// what was sent has the declared limit. Fields come from the address, from a form, or from a JSON object.
//
// Servers skip unknown fields whose names begin with "~". By these, games can tell later servers more than this version
// knows, and still talk to these.
#pragma once

#include "engine/data/Json.h"
#include "server/Http.h"

#include <map>
#include <string>
#include <vector>

namespace Servers {

struct Field
{
    enum class Kind
    {
        Line,
        Lines,
        OneOf,
        Number,
        Amount,
        List,
        Object,
        Data,
        Body
    };
    std::string name; // "custom:*" stands for all names that begin with "custom:"; an item of a list has no name
    Kind kind = Kind::Line;
    size_t most = 0;                    // most bytes of a text, items of a list, or values in the data
    double lowest = 0.0, highest = 0.0; // range of a number
    std::vector<Field> parts = {};      // the members of an object, or of each item of a list; the possible texts
    int depth = 0;                      // deepest nesting of the data
    size_t times = 1;                   // how often the field may be sent
    bool isDistinct = false;            // whether a list has no two items with the same first member

    /// Lets the field be sent several times.
    Field Times(size_t count) const;
    /// Refuses a list in which two items have the same first member, such as their key.
    Field Distinct() const;
};

/// A text without line breaks and other control characters, of this many bytes at most.
Field Line(std::string name, size_t longest = 200);
/// A text with any characters.
Field Lines(std::string name, size_t longest);
Field OneOf(std::string name, const std::vector<const char*>& texts);
Field Number(std::string name, int64_t lowest, int64_t highest);
/// Any number, which may have a sign and a fraction.
Field Amount(std::string name, int64_t lowest, int64_t highest);
/// A list in JSON. Each item has these members, or is a value if `item` is a single field without a name.
Field List(std::string name, size_t most, std::vector<Field> item);
Field Object(std::string name, std::vector<Field> members);
/// Any other JSON, with this many values at most.
Field Data(std::string name, size_t most, int depth);
/// The body, which the operation reads itself.
Field Body(size_t longest);

/// The fields that name a player, such as "oppn:mode" and "oppn:id".
std::vector<Field> Player(const std::string& prefix = {});
/// The fields by which games read a long list in parts.
std::vector<Field> Pages();

/// A route with the fields of its requests.
struct Route
{
    std::string path;
    std::vector<Field> fields = {};

    template <class... Parts> Route(std::string path, const Parts&... parts) : path(std::move(path))
    {
        (Add(parts), ...);
    }
    Route(const char* path) : path(path) {}

    void Add(const Field& field) { fields.push_back(field); }
    void Add(const std::vector<Field>& several) { fields.insert(fields.end(), several.begin(), several.end()); }
};

/// Whether the text has neither line breaks nor other control characters, and isn't longer than this.
bool IsLine(std::string_view text, size_t longest = 200);
/// Returns the declaration of a field; null if there is none.
const Field* Declared(const std::vector<Field>& fields, std::string_view name);
/// Returns how long the body of a request with these fields may be.
size_t LongestBody(const std::vector<Field>& fields);

/// What a request has sent: its fields as texts, and those with JSON also as values.
struct Sent
{
    std::vector<HttpRequest::Field> texts = {};
    std::map<std::string, Json, std::less<>> values = {};
};
/// Reads a request. Fails if it contains anything that isn't declared.
Result<Sent> Read(const HttpRequest& request, const std::vector<Field>& fields);

}

/*
 * Checks what a request sends against the fields that its operation declares. Small functions
 * build the declarations as trees of `Field`, whose `parts` are list items, object members or
 * allowed texts. From such a tree follow the longest body and the limits for the JSON parser.
 * `Read` collects the fields of a form or a JSON body as members of one list, lets `FirstUnfit`
 * check them recursively, and returns texts and parsed values only if all of them fit.
 */
#include "server/Field.h"

#include "engine/data/OneLine.h"
#include "engine/data/Text.h"
#include "server/Limits.h"

#include <algorithm>
#include <optional>
#include <set>

namespace Servers {

using Kind = Field::Kind;

Field Field::Times(size_t count) const
{
    Field repeated = *this;
    repeated.times = count;
    return repeated;
}

Field Field::Distinct() const
{
    Field distinct = *this;
    distinct.isDistinct = true;
    return distinct;
}

Field Line(std::string name, size_t longest) { return {.name = std::move(name), .kind = Kind::Line, .most = longest}; }
Field Lines(std::string name, size_t longest)
{
    return {.name = std::move(name), .kind = Kind::Lines, .most = longest};
}
Field OneOf(std::string name, const std::vector<const char*>& texts)
{
    Field one{.name = std::move(name), .kind = Kind::OneOf};
    // The allowed texts are stored as the names of parts; `Fits` compares what was sent with these
    // names.
    for (const char* text : texts) one.parts.push_back(Line(text));
    return one;
}
Field Number(std::string name, int64_t lowest, int64_t highest)
{
    return {.name = std::move(name),
            .kind = Kind::Number,
            .lowest = static_cast<double>(lowest),
            .highest = static_cast<double>(highest)};
}
Field Amount(std::string name, int64_t lowest, int64_t highest)
{
    Field amount = Number(std::move(name), lowest, highest);
    amount.kind = Kind::Amount;
    return amount;
}
Field List(std::string name, size_t most, std::vector<Field> item)
{
    // A single part without a name means that the items are plain values. Otherwise each item is
    // an object with these parts as members, see `HoldsValues`.
    return {.name = std::move(name), .kind = Kind::List, .most = most, .parts = std::move(item)};
}
Field Object(std::string name, std::vector<Field> members)
{
    return {.name = std::move(name), .kind = Kind::Object, .parts = std::move(members)};
}
Field Data(std::string name, size_t most, int depth)
{
    // Here `most` is a number of JSON values, not of bytes: `LimitsOf` hands it to the parser.
    return {.name = std::move(name), .kind = Kind::Data, .most = most, .depth = depth};
}
Field Body(size_t longest) { return {.kind = Kind::Body, .most = longest}; }

std::vector<Field> Player(const std::string& prefix) { return {Line(prefix + "mode"), Line(prefix + "id")}; }
std::vector<Field> Pages()
{
    constexpr int64_t last = 1'000'000'000, most = 1000;
    return {Number("start", 0, last), Number("limit", 0, most)};
}

static constexpr size_t longestName = 100; // most bytes of a field's name
static constexpr char skipped = '~';       // first letter of fields that older servers skip

/// Whether the field stands for all names that begin in a certain way.
static bool IsOfSeveral(const Field& field) { return field.name.ends_with('*'); }

const Field* Declared(const std::vector<Field>& fields, std::string_view name)
{
    if (name.size() > longestName) return nullptr;
    auto found = std::ranges::find(fields, name, &Field::name);
    if (found == fields.end())
        found = std::ranges::find_if(fields, [&](const Field& field) {
            // A declared "x*" stands for "xa" and also for "x" itself. An exact name has been
            // preferred above. Names with the skipped first letter never match a star, so that
            // even a field "*" doesn't take them in.
            return IsOfSeveral(field) && !name.starts_with(skipped) &&
                   name.starts_with(std::string_view(field.name).substr(0, field.name.size() - 1));
        });
    return found == fields.end() ? nullptr : &*found;
}

// --- Limits that follow from a declaration

static bool IsJson(const Field& field)
{
    return field.kind == Kind::List || field.kind == Kind::Object || field.kind == Kind::Data;
}

/// Returns the body that the operation reads itself; null if there is none.
static const Field* BodyOf(const std::vector<Field>& fields)
{
    const auto body = std::ranges::find(fields, Kind::Body, &Field::kind);
    return body == fields.end() ? nullptr : &*body;
}

static size_t LongestText(const std::vector<Field>& fields)
{
    size_t longest = 0;
    for (const Field& field : fields)
        longest = std::max({longest, LongestText(field.parts), field.kind == Kind::Lines ? field.most : 0});
    return longest;
}

size_t LongestBody(const std::vector<Field>& fields)
{
    if (const Field* body = BodyOf(fields)) return body->most;
    constexpr size_t encoded = 6; // most bytes that a byte takes in a form with JSON
    // A quote, for example, becomes a backslash and a quote in JSON, and each of the two takes
    // three bytes in a form: %5C%22.
    return std::min(Limits::usualBody + LongestText(fields) * encoded, Limits::body);
}

/// Whether a list's items are values, not objects with members.
static bool HoldsValues(const Field& list) { return list.parts.size() == 1 && list.parts.front().name.empty(); }

/// Returns the limits for parsing a field, so that nothing is parsed that would be refused afterwards.
static JsonLimits LimitsOf(const Field& field)
{
    if (field.kind == Kind::Data) return {.depth = field.depth, .values = static_cast<int>(field.most)};
    if (!IsJson(field)) return {.depth = 0, .values = static_cast<int>(field.times)};
    // Starts with 1 for the object that holds the parts. A list of at most 10 objects with two
    // simple members, each allowed once, has 3 values per item, so 10 * 3 + 1 = 31 in all, and
    // depth 2: the list and its objects. As an object, the same members give depth 1 and 3 + 20
    // values.
    JsonLimits inside{.depth = 0, .values = 1};
    for (const Field& part : field.parts) {
        const JsonLimits own = LimitsOf(part);
        inside.depth = std::max(inside.depth, own.depth);
        inside.values += own.values;
    }
    constexpr int more = 20; // fields that are skipped
    if (field.kind == Kind::Object) return {.depth = inside.depth + 1, .values = inside.values + more};
    return {.depth = inside.depth + (HoldsValues(field) ? 1 : 2),
            .values = static_cast<int>(field.most) * inside.values + 1};
}

// --- Reading

bool IsLine(std::string_view text, size_t longest)
{
    constexpr unsigned char space = 0x20, deleted = 0x7f;
    // The byte must be unsigned: as signed numbers, the bytes of letters beyond ASCII would be
    // negative and count as control characters.
    const auto isControl = [](unsigned char byte) { return byte < space || byte == deleted; };
    return text.size() <= longest && std::ranges::none_of(text, isControl);
}

static bool Fits(const Field& field, const std::string& text)
{
    if (field.kind == Kind::Line) return IsLine(text, field.most);
    if (field.kind == Kind::Lines) return text.size() <= field.most;
    if (field.kind == Kind::OneOf) return text.empty() || std::ranges::count(field.parts, text, &Field::name) > 0;
    constexpr size_t longestNumber = 40; // with more, it would have spaces or zeros that say nothing
    if (text.size() > longestNumber) return false;
    const std::optional<double> number = Text::ToDouble(text);
    const bool isWhole = field.kind == Kind::Amount || Text::ToInt64(text);
    const bool isNone = text.empty() || text == "null";
    // No number at all is fine, whatever the bounds are. "2.5" fits an amount from 1 to 10, but
    // not a number. NaN is refused, since it fails both comparisons.
    return isNone || (number && isWhole && *number >= field.lowest && *number <= field.highest);
}

static std::string TextOf(const Json& value)
{
    // Gives simple values of a JSON body the form of texts, so that the same checks serve both:
    // null becomes empty, and the number 12 becomes "12".
    return value.IsNull() ? "" : value.IsText() ? value.Text() : value.Write();
}

// Declared early because it and `Fits` call each other to check nested objects.
static const Json::Member* FirstUnfit(const std::vector<Field>& fields, const Json::Members& members);

/// Whether no two items of a list have the same first member.
static bool AreDistinct(const Field& list, const Json::Items& items)
{
    std::set<std::string_view> known;
    return std::ranges::all_of(
        items, [&](const Json& item) { return known.insert(item[list.parts.front().name].Text()).second; });
}

static bool Fits(const Field& field, const Json& value)
{
    const auto hasParts = [&](const Json& object) {
        // Only members that are there get checked. A missing one doesn't make the object unfit.
        return object.IsObject() && !FirstUnfit(field.parts, object.AllMembers());
    };
    const auto isItem = [&](const Json& item) {
        return HoldsValues(field) ? Fits(field.parts.front(), item) : hasParts(item);
    };
    switch (field.kind) {
    case Kind::List:
        return value.IsList() && value.Count() <= field.most && std::ranges::all_of(value.AllItems(), isItem) &&
               (!field.isDistinct || AreDistinct(field, value.AllItems()));
    case Kind::Object:
        return hasParts(value);
    case Kind::Data:
        return true; // the parser has kept its limits
    default:
        return !value.IsList() && !value.IsObject() && Fits(field, TextOf(value));
    }
}

/// Returns the first member that isn't as it was declared; null if all are.
static const Json::Member* FirstUnfit(const std::vector<Field>& fields, const Json::Members& members)
{
    std::vector<size_t> counts(fields.size());
    const auto found = std::ranges::find_if(members, [&](const Json::Member& member) {
        const Field* field = Declared(fields, member.first);
        // `Declared` returns a pointer into `fields`, so its distance from the start is the index
        // of the counter. With `times` 1, the second occurrence raises the counter to 2 and is
        // unfit. All names that match one star share its counter. The test for null must come
        // first.
        return !field || ++counts[static_cast<size_t>(field - fields.data())] > field->times ||
               !Fits(*field, member.second);
    });
    return found == members.end() ? nullptr : &*found;
}

Result<Sent> Read(const HttpRequest& request, const std::vector<Field>& fields)
{
    const auto refuse = [](const std::string& name) {
        constexpr size_t shown = 40;
        return Failure{"The field \"" + OneLine(name, shown) + "\" isn't as these servers know it."};
    };
    const auto isSkipped = [&](const std::string& name) {
        return name.starts_with(skipped) && !Declared(fields, name);
    };
    if (request.method == "GET" && !request.body.empty()) return Failure{"This request has no body."};
    // Asks for one field more than allowed, since otherwise too many couldn't be told from just
    // enough.
    Sent sent{.texts = request.Fields(Limits::fields + 1)};
    if (sent.texts.size() > Limits::fields) return Failure{"These are too many fields."};
    std::erase_if(sent.texts, [&](const HttpRequest::Field& field) { return isSkipped(field.first); });
    Json::Members members;
    std::set<std::string_view> names;
    // Undeclared names go into `members` as well; `FirstUnfit` refuses them below. An empty text
    // for a list or object counts as not sent. `names` refers to the strings in `sent.texts`, so
    // it mustn't be used after texts are added further down.
    for (const auto& [name, text] : sent.texts) {
        const Field* field = Declared(fields, name);
        const bool isJson = field && IsJson(*field);
        if (isJson && text.empty()) continue;
        Result<Json> value = isJson ? Json::Parse(text, LimitsOf(*field)) : Json(text);
        // of the names for which a star stands, each may be there only once
        if (!value || (!names.insert(name).second && field && IsOfSeveral(*field))) return refuse(name);
        members.emplace_back(name, std::move(*value));
    }
    if (!request.body.empty() && !request.HasForm() && !BodyOf(fields)) {
        // The whole body is parsed as one object with the declared fields as members, which also
        // leaves room for skipped ones.
        Result<Json> body = Json::Parse(request.body, LimitsOf(Object("", fields)));
        if (!body || !body->IsObject()) return Failure{"The body isn't as these servers know it."};
        for (const auto& [name, value] : body->AllMembers()) {
            if (isSkipped(name)) continue;
            // A list or object leaves an empty text here, so that its name is still known; its
            // content goes to `sent.values`.
            sent.texts.emplace_back(name, value.IsList() || value.IsObject() ? "" : TextOf(value));
            members.emplace_back(name, value);
        }
    }
    // Must come before the loop that moves values out of `members`.
    if (const Json::Member* unfit = FirstUnfit(fields, members)) return refuse(unfit->first);
    for (auto& [name, value] : members)
        if (value.IsList() || value.IsObject()) sent.values[name] = std::move(value);
    return sent;
}

}

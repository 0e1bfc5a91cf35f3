/*
 * Holds a JSON value as a variant, reads it from text and writes it back. Getters never fail: on
 * another type they return the caller's fallback or a shared empty object, so lookups can be
 * chained through missing members. Parse lets the RapidJSON reader call a Builder, which gathers
 * values on a stack and hands over the finished root; WriteTo walks a value recursively and drives
 * either of the two writers. Objects are vectors of members, which keeps their order but makes
 * lookups linear.
 */
#include "engine/data/Json.h"

#include "engine/data/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <locale.h>
#include <stdlib.h>

// The JSON library adds to a null pointer while its stacks are empty. This is harmless, but would stop a program with
// sanitizers.
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#pragma clang attribute pop

Json::Json() = default;
Json::Json(std::nullptr_t) {}
Json::Json(bool value) : m_value(value) {}
// Integers of other types arrive here too, cast to int64_t by the template in the header.
Json::Json(Whole number) : m_value(number.value) {}
Json::Json(double value) : m_value(value) {}
Json::Json(std::string value) : m_value(std::move(value)) {}
Json::Json(std::string_view value) : m_value(std::string(value)) {}
// Without this constructor, a literal would turn into a bool, as pointers convert to that first.
// The pointer must not be null.
Json::Json(const char* value) : m_value(std::string(value)) {}
Json::Json(Items items) : m_value(std::move(items)) {}
Json::Json(Members members) : m_value(std::move(members)) {}
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;
// An empty list differs from null: it is written as [] and keeps its type.
Json Json::List() { return Items(); }
Json Json::Object() { return Members(); }
// Compares type and order too: 1 differs from 1.0, and two objects with the same members in
// another order are unequal.
bool Json::operator==(const Json& other) const = default;

bool Json::IsNull() const { return std::holds_alternative<std::monostate>(m_value); }
bool Json::IsBool() const { return std::holds_alternative<bool>(m_value); }
bool Json::IsInt() const { return std::holds_alternative<int64_t>(m_value); }
bool Json::IsDouble() const { return std::holds_alternative<double>(m_value); }
bool Json::IsText() const { return std::holds_alternative<std::string>(m_value); }
bool Json::IsList() const { return std::holds_alternative<Items>(m_value); }
bool Json::IsObject() const { return std::holds_alternative<Members>(m_value); }

// Widening 0.1f directly would give 0.10000000149..., and that would be written to files. The
// shortest text of the float, "0.1", is read as a double instead, and taken only if it converts
// back to the same float. NaN fails this comparison and keeps the direct conversion.
Json::Json(float value) : m_value(static_cast<double>(value))
{
    char text[32];
    auto [end, error] = std::to_chars(text, text + sizeof text, value);
    double same = 0.0;
    std::from_chars(text, end, same);
    if (static_cast<float>(same) == value) m_value = same;
}

bool Json::Bool(bool otherwise) const
{
    const bool* value = std::get_if<bool>(&m_value);
    return value ? *value : otherwise;
}

int64_t Json::Int64(int64_t otherwise) const
{
    if (const int64_t* value = std::get_if<int64_t>(&m_value)) return *value;
    const double* value = std::get_if<double>(&m_value);
    // Casting NaN to an integer is undefined, so it counts as no number.
    if (!value || std::isnan(*value)) return otherwise;
    constexpr double limit = 9223372036854775808.0; // 2^63
    // The largest int64_t, 2^63 - 1, has no exact double, so the test is against 2^63 itself and
    // includes it. The lowest, -2^63, is exact and may be cast, hence the strict comparison below.
    if (*value >= limit) return std::numeric_limits<int64_t>::max();
    if (*value < -limit) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(*value);
}

int Json::Int(int otherwise) const
{
    constexpr int64_t lowest = std::numeric_limits<int>::min();
    constexpr int64_t highest = std::numeric_limits<int>::max();
    // Limits instead of cutting off bits: 3000000000 becomes 2147483647.
    return static_cast<int>(std::clamp(Int64(otherwise), lowest, highest));
}

double Json::Double(double otherwise) const
{
    // Integers beyond 2^53 may be rounded here.
    if (const int64_t* value = std::get_if<int64_t>(&m_value)) return static_cast<double>(*value);
    const double* value = std::get_if<double>(&m_value);
    return value ? *value : otherwise;
}

template <class T> static const T& Nothing()
{
    // One constant object for each type, which lives until the program ends. Getters can thus
    // return a reference even when there is nothing to refer to.
    static const T nothing{};
    return nothing;
}

// The reference is valid as long as this value lives and isn't changed. The overload with a
// fallback returns a copy instead.
const std::string& Json::Text() const
{
    const std::string* text = std::get_if<std::string>(&m_value);
    return text ? *text : Nothing<std::string>();
}

std::string Json::Text(std::string_view otherwise) const { return IsText() ? Text() : std::string(otherwise); }

const Json::Items& Json::AllItems() const
{
    const Items* items = std::get_if<Items>(&m_value);
    return items ? *items : Nothing<Items>();
}

const Json::Members& Json::AllMembers() const
{
    const Members* members = std::get_if<Members>(&m_value);
    return members ? *members : Nothing<Members>();
}

// At most one of the two is filled, since a value can't be both list and object.
size_t Json::Count() const { return AllItems().size() + AllMembers().size(); }

const Json& Json::operator[](size_t index) const
{
    const Items& items = AllItems();
    // A negative int becomes a huge size_t on its way here and so gives null as well.
    return index < items.size() ? items[index] : Nothing<Json>();
}

const Json& Json::operator[](std::string_view key) const
{
    const Json* value = Find(key);
    return value ? *value : Nothing<Json>();
}

const Json* Json::Find(std::string_view key) const
{
    const Members& members = AllMembers();
    // Searches from the back because Parse keeps repeated keys as separate members, and the last
    // one has to win.
    auto found =
        std::find_if(members.rbegin(), members.rend(), [&](const Member& member) { return member.first == key; });
    return found == members.rend() ? nullptr : &found->second;
}

Json& Json::Add(Json item)
{
    // Any other value, not just null, is discarded and replaced by an empty list.
    if (!IsList()) m_value = Items();
    // The returned reference holds until the next Add, which may move the items.
    return std::get<Items>(m_value).emplace_back(std::move(item));
}

Json& Json::Set(std::string_view key, Json value)
{
    if (!IsObject()) m_value = Members();
    // A known member keeps its place in the order. Casting const away is allowed, as this object
    // itself isn't const here.
    if (const Json* known = Find(key)) return const_cast<Json&>(*known) = std::move(value);
    return std::get<Members>(m_value).emplace_back(std::string(key), std::move(value)).second;
}

bool Json::Remove(std::string_view key)
{
    Members* members = std::get_if<Members>(&m_value);
    // Removes repeated members too; otherwise an earlier one would reappear in Find.
    return members && std::erase_if(*members, [&](const Member& member) { return member.first == key; }) > 0;
}

namespace {

/// The nearest double to a number that is too small or too large for from_chars; may be infinity.
double Rounded(const char* text)
{
    // Fixed to the "C" locale, since under the player's own a comma might be expected as the
    // decimal point. It is made once and kept.
    static const locale_t plain = newlocale(LC_NUMERIC_MASK, "C", nullptr);
    return strtod_l(text, nullptr, plain);
}

/// Builds the value while the text is read. What belongs to open lists and objects waits on a stack.
class Builder
{
public:
    // Both limits are enforced while reading, before an oversized text has filled the memory.
    explicit Builder(const JsonLimits& limits) : m_maxDepth(limits.depth), m_left(limits.values) {}

    // The result of each handler tells the reader whether to go on; false stops it with an error.
    bool Null() { return Put(Json()); }
    bool Bool(bool value) { return Put(value); }
    // Never called, since all numbers go to RawNumber as texts.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }
    /// Gets every number as a text, since the library's own conversion reads outside its tables for some exponents.
    bool RawNumber(const char* text, rapidjson::SizeType size, bool)
    {
        // Tries an integer first, which must use up the whole text: "12" stays an integer, while
        // "12.5" stops at the point and becomes a double. An integer beyond 64 bits, such as
        // 99999999999999999999, also becomes a double.
        const char* end = text + size;
        int64_t whole = 0;
        auto read = std::from_chars(text, end, whole);
        if (read.ec == std::errc() && read.ptr == end) return Put(whole);
        double number = 0.0;
        // from_chars reports numbers out of range without giving a value. Rounded then turns
        // 1e-400 into 0, which is accepted, and 1e400 into infinity, which is refused below.
        if (std::from_chars(text, end, number).ec != std::errc()) number = Rounded(text);
        if (!std::isfinite(number)) m_problem = "Number too big.";
        return Put(number);
    }
    bool String(const char* text, rapidjson::SizeType size, bool) { return Put(std::string(text, size)); }
    bool Key(const char* text, rapidjson::SizeType size, bool)
    {
        // Waits with a null value, which Put fills in once the value has been read.
        m_waiting.emplace_back(std::string(text, size), Json());
        return true;
    }
    bool StartObject() { return Open(true); }
    bool StartArray() { return Open(false); }
    bool EndArray(rapidjson::SizeType)
    {
        Json::Items items;
        items.reserve(m_waiting.size() - m_open.back().begin);
        // Lists and objects nested inside have been closed by now, so everything from begin to the
        // end of the stack belongs to this list.
        for (size_t i = m_open.back().begin; i < m_waiting.size(); ++i) items.push_back(std::move(m_waiting[i].second));
        return Close(std::move(items));
    }
    bool EndObject(rapidjson::SizeType)
    {
        // Moves the members out together with their keys; Close then drops the emptied places.
        const auto begin = m_waiting.begin() + static_cast<ptrdiff_t>(m_open.back().begin);
        return Close(Json::Members(std::move_iterator(begin), std::move_iterator(m_waiting.end())));
    }

    // Moves the root out, so it is to be called once, after a successful parse.
    Json Take() { return std::move(m_root); }
    /// The limit that the text exceeds; empty if the text itself is wrong.
    const std::string& Problem() const { return m_problem; }

private:
    struct Container
    {
        size_t begin; // place of its first member in `m_waiting`
        bool isObject;
    };

    bool Open(bool isObject)
    {
        // Counts what is already open: with a depth of 100, the hundredth level is accepted and
        // the next one refused.
        if (static_cast<int>(m_open.size()) >= m_maxDepth) m_problem = "Nested too deeply.";
        if (m_problem.empty()) m_open.push_back({m_waiting.size(), isObject});
        return m_problem.empty();
    }
    // The contents must have been moved out before. In {"a":[1,2]}, the key waits at place 0 and
    // the list begins at 1; closing it cuts the stack from three entries to one, and Put stores
    // the list under "a". The container must be popped before Put, or the value would land in
    // itself instead of its parent.
    bool Close(Json value)
    {
        m_waiting.resize(m_open.back().begin);
        m_open.pop_back();
        return Put(std::move(value));
    }
    bool Put(Json value)
    {
        // Lists and objects count as values when they close, so [1,2] counts as three. Keys aren't
        // counted.
        if (--m_left < 0) m_problem = "Too many values.";
        if (m_open.empty())
            m_root = std::move(value);
        else if (m_open.back().isObject)
            m_waiting.back().second = std::move(value); // its key has come before
        else
            m_waiting.emplace_back(std::string(), std::move(value));
        // Also stops the reader for a problem that RawNumber noted before calling.
        return m_problem.empty();
    }

    Json m_root;
    std::vector<Container> m_open;
    std::vector<Json::Member> m_waiting; // the values of open lists and objects, those of lists without keys
    int m_maxDepth;
    int m_left; // how many values may still be read before the limit is reached
    std::string m_problem;
};

/// Passes a text on to the writer, as valid characters.
template <class Write> void WithCharacters(const std::string& text, Write write)
{
    // Declared out here because the writer gets a pointer into it, which must stay valid during
    // the call. Valid texts are passed on without a copy.
    std::string mended;
    const bool isValid = Text::IsValidUtf8(text);
    if (!isValid) mended = Text::FromCharacters(Text::ToCharacters(text));
    const std::string& valid = isValid ? text : mended;
    write(valid.data(), static_cast<rapidjson::SizeType>(valid.size()));
}

// Infinity and NaN fail the test for finite doubles and fall through to the last branch, so they
// are written as null. The calls nest as deeply as the value does.
template <class Writer> void WriteTo(Writer& writer, const Json& json)
{
    if (json.IsBool())
        writer.Bool(json.Bool());
    else if (json.IsInt())
        writer.Int64(json.Int64());
    else if (json.IsDouble() && std::isfinite(json.Double()))
        writer.Double(json.Double());
    else if (json.IsText())
        WithCharacters(json.Text(), [&](const char* text, rapidjson::SizeType size) { writer.String(text, size); });
    else if (json.IsList()) {
        writer.StartArray();
        for (const Json& item : json.AllItems()) WriteTo(writer, item);
        writer.EndArray();
    } else if (json.IsObject()) {
        writer.StartObject();
        for (const auto& [key, value] : json.AllMembers()) {
            WithCharacters(key, [&](const char* text, rapidjson::SizeType size) { writer.Key(text, size); });
            WriteTo(writer, value);
        }
        writer.EndObject();
    } else
        writer.Null(); // JSON has no infinity
}

}

Result<Json> Json::Parse(std::string_view text, JsonLimits limits)
{
    // Skips a UTF-8 byte order mark, which the reader would take for a wrong character.
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    if (text.size() > limits.bytes) return Failure{"more than " + std::to_string(limits.bytes) + " bytes of JSON"};

    Builder builder(limits);
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    // The iterative parser keeps its state on the heap, so deep nesting can't exhaust the call
    // stack. Numbers as strings is what leads them to RawNumber.
    constexpr unsigned flags = rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag,
                       checking = flags | rapidjson::kParseValidateEncodingFlag;
    // Checking the characters takes several times as long. So the reader only does it if the text is known to have an
    // invalid one, to find its line.
    const rapidjson::ParseResult result =
        Text::IsValidUtf8(text) ? reader.Parse<flags>(stream, builder) : reader.Parse<checking>(stream, builder);
    if (result) return builder.Take();

    auto line =
        1 + std::count(text.begin(), text.begin() + static_cast<long>(std::min(result.Offset(), text.size())), '\n');
    // When the Builder stops the reader, the reader knows just that it was stopped, so the
    // Builder's own reason goes first.
    std::string reason = builder.Problem().empty() ? rapidjson::GetParseError_En(result.Code()) : builder.Problem();
    return Failure{"line " + std::to_string(line) + ": " + reason};
}

Result<Json> Json::ParseObject(std::string_view text)
{
    // Uses the wide limits, since a file that was written must not be refused for its size later.
    Result<Json> json = Parse(text, JsonLimits::Own());
    if (json && !json->IsObject()) return Failure{"no JSON object"};
    return json;
}

// Writes without spaces or line breaks; WriteIndented gives the same content in a form for people.
std::string Json::Write() const
{
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    WriteTo(writer, *this);
    return {buffer.GetString(), buffer.GetSize()};
}

std::string Json::WriteIndented() const
{
    rapidjson::StringBuffer buffer;
    rapidjson::PrettyWriter writer(buffer);
    writer.SetIndent(' ', 2);
    WriteTo(writer, *this);
    return {buffer.GetString(), buffer.GetSize()};
}

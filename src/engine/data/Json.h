// A JSON value. It keeps the order of its members and tells integers from doubles.
//
//     Result<Json> settings = Json::Parse(text);
//     if (settings) volume = (*settings)["sound"]["volume"].Double(1.0);
//
// Records become JSON and come from it through JsonRecords.h.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

/// Limits for text from outside; text beyond them is refused.
struct JsonLimits
{
    /// For files that the game wrote itself, which it must be able to read again.
    static constexpr JsonLimits Own() { return {.bytes = size_t{1} << 30, .depth = 1000, .values = 1 << 30}; }

    size_t bytes = size_t{32} << 20;
    int depth = 100;
    int values = 2'000'000; // most values that are read, since each takes up to twenty times the memory of its text
};

class Json
{
public:
    using Member = std::pair<std::string, Json>;
    using Items = std::vector<Json>;
    using Members = std::vector<Member>;

    Json(); // makes a null value
    Json(std::nullptr_t);
    Json(bool value);
    template <class T>
        requires std::is_integral_v<T>
    Json(T value) : Json(Whole{static_cast<int64_t>(value)})
    {}
    Json(double value);
    Json(float value); // the double with the same short text: 0.1f becomes 0.1
    Json(std::string value);
    Json(std::string_view value);
    Json(const char* value);
    Json(Items items);
    Json(Members members);
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();
    static Json List();
    static Json Object();

    bool IsNull() const;
    bool IsBool() const;
    bool IsInt() const;
    bool IsDouble() const;
    bool IsNumber() const { return IsInt() || IsDouble(); }
    bool IsText() const;
    bool IsList() const;
    bool IsObject() const;

    /// The value if it has that type, else `otherwise`.
    bool Bool(bool otherwise = false) const;
    /// Returns the value as an integer: a double loses its fraction, and what lies outside the range becomes the
    /// nearest value inside.
    int64_t Int64(int64_t otherwise = 0) const;
    int Int(int otherwise = 0) const;
    double Double(double otherwise = 0.0) const;
    float Float(float otherwise = 0.0f) const { return static_cast<float>(Double(otherwise)); }
    const std::string& Text() const; // empty if it isn't a text
    std::string Text(std::string_view otherwise) const;

    /// How many items a list has, or members an object; 0 for anything else.
    size_t Count() const;
    const Items& AllItems() const;     // empty if it isn't a list
    const Members& AllMembers() const; // empty if it isn't an object
    /// Returns an item or a member; null if there is none. Looking up a member is a linear search: read large tables
    /// into a map once.
    const Json& operator[](size_t index) const;
    const Json& operator[](int index) const { return (*this)[static_cast<size_t>(index)]; }
    const Json& operator[](std::string_view key) const;
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Json* Find(std::string_view key) const;
    bool Has(std::string_view key) const { return Find(key) != nullptr; }

    /// Adds an item to a list; null becomes a list.
    Json& Add(Json item);
    /// Sets a member of an object, which is added if it is missing; null becomes an object. Returns the member's value.
    Json& Set(std::string_view key, Json value);
    bool Remove(std::string_view key);

    bool operator==(const Json& other) const;

    /// Parses a text. If it is wrong, the error names the line. If a key is repeated, its last value counts.
    static Result<Json> Parse(std::string_view text, JsonLimits limits = {});
    /// For the game's own files: anything but an object is an error.
    static Result<Json> ParseObject(std::string_view text);
    /// Returns the value as a text that can always be parsed again: invalid characters become the replacement
    /// character.
    std::string Write() const;
    std::string WriteIndented() const;

private:
    struct Whole
    {
        int64_t value;
    };
    explicit Json(Whole number);

    std::variant<std::monostate, bool, int64_t, double, std::string, Items, Members> m_value;
};

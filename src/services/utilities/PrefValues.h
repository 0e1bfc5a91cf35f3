// Preferences in memory: values by key. Each has the type with which it was stored, and is converted to the type that
// the caller wants.
#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

class Fields;

struct PrefValue
{
    enum class Type : int
    {
        Null,
        Int,
        Bool,
        Float,
        Double,
        Long,
        Text
    };

    PrefValue() = default;
    PrefValue(int value) : type(Type::Int), integer(value) {}
    PrefValue(bool value) : type(Type::Bool), integer(value) {}
    PrefValue(float value) : type(Type::Float), real(value) {}
    PrefValue(double value) : type(Type::Double), real(value) {}
    PrefValue(int64_t value) : type(Type::Long), integer(value) {}
    PrefValue(std::string value) : type(Type::Text), text(std::move(value)) {}
    /// Stores a literal as a text; without this constructor, it would become a bool.
    PrefValue(const char* value) : PrefValue(std::string(value)) {}
    /// Reads a value from JSON. Whole numbers become longs and other numbers doubles, since JSON doesn't distinguish
    /// more types.
    static PrefValue FromJson(const Json& json);
    Json ToJson() const;

    Type type = Type::Null;
    int64_t integer = 0;
    double real = 0.0;
    std::string text;

    void Describe(Fields& f);
};

class PrefValues
{
public:
    using Dictionary = std::map<std::string, PrefValue>;

    /// Stores a value. Returns false if the key is empty.
    bool Put(std::string_view key, PrefValue value);
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    const PrefValue* Find(std::string_view key) const;
    bool Delete(std::string_view key);
    int DeleteAllIfContains(std::string_view text);

    // The following functions return a value by its key; the default if there is none, or it can't be converted.
    int GetInt(std::string_view key, int defaultValue) const;
    std::string GetString(std::string_view key, std::string_view defaultValue) const;
    bool GetBool(std::string_view key, bool defaultValue) const;
    double GetDouble(std::string_view key, double defaultValue) const;
    /// Returns a value that was stored as a float; the default for all other types.
    float GetFloat(std::string_view key, float defaultValue) const;
    int64_t GetLong(std::string_view key, int64_t defaultValue) const;

    Dictionary all;
};

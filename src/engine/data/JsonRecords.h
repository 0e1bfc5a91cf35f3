// Records to and from JSON by their fields' keys. Enumerations are integers unless names are asked for; both can be
// read. What refers to other objects isn't written; assets are read by their path, and heap objects by whoever
// registered for them.
//
//     Settings settings;
//     if (!FromJson(json, settings)) ...          // fields that the JSON lacks keep their values
//     Result<Settings> same = ParseRecord<Settings>(text);
//
// Whoever reads a file that people write asks for remarks: members that nobody knows, and what was left out of lists
// whose items stand for themselves, each with its place. Where nobody asks, what was left out is logged.
#pragma once

#include "engine/base/Fields.h"
#include "engine/data/Json.h"

enum class EnumStyle : int
{
    Numbers,
    Names
};

/// Which member a key means: only the one that is written just like it, or also one that differs in upper and lower
/// case, as services may write them.
enum class KeyMatch : int
{
    Exact,
    AnyCase
};

using Remarks = std::vector<std::string>;

[[nodiscard]] Json ToJson(const FieldType& type, const void* value, EnumStyle style = EnumStyle::Numbers);
Result<void> FromJson(const Json& json, const FieldType& type, void* value, KeyMatch keys = KeyMatch::Exact);
/// All or nothing: a value that can't be filled as a whole stays as it was.
Result<void> ReplaceFromJson(const Json& json, const FieldType& type, void* value, Remarks* remarks = nullptr);
/// For objects that list their members in a virtual Describe.
[[nodiscard]] Json ToJson(const Described& object, EnumStyle style = EnumStyle::Numbers);
Result<void> FromJson(const Json& json, Described& object, Remarks* remarks = nullptr);
Result<void> ReplaceFromJson(const Json& json, Described& object, Remarks* remarks = nullptr);

template <class T>
    requires(!std::is_base_of_v<Described, T>)
[[nodiscard]] Json ToJson(const T& value, EnumStyle style = EnumStyle::Numbers)
{
    return ToJson(FieldTypeOf<T>(), &value, style);
}

/// Fills what the JSON has: a missing key or a null keeps what is there. It fails when something doesn't fit; that part
/// keeps its value, the rest is filled, and the failure names the first such place ("cards[3].tier: no integer").
template <class T>
    requires(!std::is_base_of_v<Described, T>)
Result<void> FromJson(const Json& json, T& value, KeyMatch keys = KeyMatch::Exact)
{
    return FromJson(json, FieldTypeOf<T>(), &value, keys);
}

/// Teaches members of type Ptr<T> to come from JSON, such as a name. What the function gives lives longer than they do;
/// null where there is nothing of that kind, which it reports: the member stays as it is, a list does without.
void RegisterPtrReader(std::string_view typeName, HeapObject* (*read)(const Json& json));
template <class T> void RegisterPtrReader(HeapObject* (*read)(const Json& json))
{
    RegisterPtrReader(typeid(Ptr<T>).name(), read);
}

/// A whole record from text, or the first thing that is wrong with it.
template <class T> Result<T> ParseRecord(std::string_view text, KeyMatch keys = KeyMatch::Exact, JsonLimits limits = {})
{
    Result<Json> json = Json::Parse(text, limits);
    if (!json) return json.Why();
    T value{};
    if (Result<void> filled = FromJson(*json, value, keys); !filled) return filled.Why();
    return value;
}

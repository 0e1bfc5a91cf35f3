// Records to and from JSON by their fields' keys. Enumerations are written as integers unless names are asked for; both
// can be read. References to other objects aren't written; assets are read by their path, and heap objects by a
// registered reader.
//
//     Settings settings;
//     if (!FromJson(json, settings)) ...          // fields that the JSON lacks keep their values
//     Result<Settings> same = ParseRecord<Settings>(text);
//
// For files that people write, pass `remarks`: it collects unknown members, and items that were left out of lists
// marked EachForItself, each with its place. Without it, items that were left out are logged.
#pragma once

#include "engine/base/Fields.h"
#include "engine/data/Json.h"

enum class EnumStyle : int
{
    Numbers,
    Names
};

/// Whether a key must match a member's name exactly, or may differ in upper and lower case, as some services write it.
enum class KeyMatch : int
{
    Exact,
    AnyCase
};

using Remarks = std::vector<std::string>;

[[nodiscard]] Json ToJson(const FieldType& type, const void* value, EnumStyle style = EnumStyle::Numbers);
Result<void> FromJson(const Json& json, const FieldType& type, void* value, KeyMatch keys = KeyMatch::Exact);
/// Reads the JSON into the value. If any part doesn't fit, the whole value stays unchanged.
Result<void> ReplaceFromJson(const Json& json, const FieldType& type, void* value, Remarks* remarks = nullptr);
/// Converts an object to JSON by the members that it lists in its virtual Describe.
[[nodiscard]] Json ToJson(const Described& object, EnumStyle style = EnumStyle::Numbers);
Result<void> FromJson(const Json& json, Described& object, Remarks* remarks = nullptr);
Result<void> ReplaceFromJson(const Json& json, Described& object, Remarks* remarks = nullptr);

template <class T>
    requires(!std::is_base_of_v<Described, T>)
[[nodiscard]] Json ToJson(const T& value, EnumStyle style = EnumStyle::Numbers)
{
    return ToJson(FieldTypeOf<T>(), &value, style);
}

/// Fills the fields that the JSON has; missing keys and nulls keep the fields' values. Fails if a part doesn't fit:
/// that part keeps its value, the rest is filled, and the failure names the first such place ("cards[3].tier: no
/// integer").
template <class T>
    requires(!std::is_base_of_v<Described, T>)
Result<void> FromJson(const Json& json, T& value, KeyMatch keys = KeyMatch::Exact)
{
    return FromJson(json, FieldTypeOf<T>(), &value, keys);
}

/// Registers how members of type Ptr<T> are read: `read` gets the member's JSON, such as a name, and returns the object
/// to which the member shall point. The object must outlive the member. If there is none, `read` reports it and returns
/// null: then the member stays unchanged, or the item is left out of its list.
void RegisterPtrReader(std::string_view typeName, HeapObject* (*read)(const Json& json));
template <class T> void RegisterPtrReader(HeapObject* (*read)(const Json& json))
{
    RegisterPtrReader(typeid(Ptr<T>).name(), read);
}

/// Makes a record from a JSON text. Fails if any part doesn't fit.
template <class T> Result<T> ParseRecord(std::string_view text, KeyMatch keys = KeyMatch::Exact, JsonLimits limits = {})
{
    Result<Json> json = Json::Parse(text, limits);
    if (!json) return json.Why();
    T value{};
    if (Result<void> filled = FromJson(*json, value, keys); !filled) return filled.Why();
    return value;
}

/*
 * Keeps values with their types under non-empty keys and hands them out in the type that a caller
 * asks for. The getters look a key up with Find and pass the result to Read, which chooses between
 * the converted value and the caller's default. GetInt, GetString, GetBool and GetDouble convert
 * by way of ToJson, while GetFloat and GetLong accept just the one type they are named after.
 */
#include "services/utilities/PrefValues.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/utilities/Convert.h"

PrefValue PrefValue::FromJson(const Json& json)
{
    if (json.IsBool()) return json.Bool();
    if (json.IsInt()) return json.Int64();
    if (json.IsDouble()) return json.Double();
    // Whatever is neither a bool, a number nor a text, such as null or a list, becomes a value of
    // type Null, which Read treats like a missing key.
    return json.IsText() ? PrefValue(json.Text()) : PrefValue();
}

Json PrefValue::ToJson() const
{
    switch (type) {
    case Type::Int:
    case Type::Long:
        return integer;
    case Type::Bool:
        return integer != 0;
    case Type::Float:
        // The constructor widened the float to a double, so this cast gives back the same float
        // without loss.
        return static_cast<float>(real);
    case Type::Double:
        return real;
    case Type::Text:
        return text;
    default:
        return {};
    }
}

void PrefValue::Describe(Fields& f) { MEMBERS(f, type, integer, real, text); }

bool PrefValues::Put(std::string_view key, PrefValue value)
{
    if (key.empty()) return false;
    // A value already stored under this key is replaced together with its type: after Put("a", 1)
    // and Put("a", "x"), the key holds a Text.
    all.insert_or_assign(std::string(key), std::move(value));
    return true;
}

const PrefValue* PrefValues::Find(std::string_view key) const
{
    auto known = all.find(std::string(key));
    return known == all.end() ? nullptr : &known->second;
}

bool PrefValues::Delete(std::string_view key) { return all.erase(std::string(key)) > 0; }

int PrefValues::DeleteAllIfContains(std::string_view text)
{
    return static_cast<int>(std::erase_if(all, [&](const auto& entry) { return Text::Contains(entry.first, text); }));
}

template <class T, class Convert>
static T Read(const PrefValue* value, std::string_view key, T defaultValue, Convert convert)
{
    // A missing key and a stored Null give the default quietly; only a failed conversion is logged
    // below.
    if (!value || value->type == PrefValue::Type::Null) return defaultValue;
    std::optional<T> converted = convert(*value);
    if (!converted) Debug::LogException("the value of " + std::string(key) + " has another type");
    return converted.value_or(defaultValue);
}

int PrefValues::GetInt(std::string_view key, int defaultValue) const
{
    return Read(Find(key), key, defaultValue, [](const PrefValue& value) { return Convert::ToInt(value.ToJson()); });
}

std::string PrefValues::GetString(std::string_view key, std::string_view defaultValue) const
{
    // The default is copied into a std::string so that T is an owning type and the result doesn't
    // point into the caller's buffer.
    return Read(Find(key), key, std::string(defaultValue),
                [](const PrefValue& value) { return std::optional(Convert::ToText(value.ToJson())); });
}

bool PrefValues::GetBool(std::string_view key, bool defaultValue) const
{
    return Read(Find(key), key, defaultValue, [](const PrefValue& value) { return Convert::ToBool(value.ToJson()); });
}

double PrefValues::GetDouble(std::string_view key, double defaultValue) const
{
    return Read(Find(key), key, defaultValue, [](const PrefValue& value) { return Convert::ToDouble(value.ToJson()); });
}

float PrefValues::GetFloat(std::string_view key, float defaultValue) const
{
    return Read(Find(key), key, defaultValue, [](const PrefValue& value) {
        bool isFloat = value.type == PrefValue::Type::Float;
        return isFloat ? std::optional(static_cast<float>(value.real)) : std::nullopt;
    });
}

int64_t PrefValues::GetLong(std::string_view key, int64_t defaultValue) const
{
    // An Int is refused although it uses the same field: after Put("n", 5), GetLong("n", 0) logs
    // the mismatch and returns 0.
    return Read(Find(key), key, defaultValue, [](const PrefValue& value) {
        return value.type == PrefValue::Type::Long ? std::optional(value.integer) : std::nullopt;
    });
}

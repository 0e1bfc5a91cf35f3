// Converts records to and from JSON in the services' format. A failure returns nothing, and logs one line for
// developers.
#pragma once

#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"

#include <optional>
#include <string>
#include <string_view>

namespace QVJsonHelper {

void PrintException(std::string_view message, std::string_view functionName);

template <class T> std::string Serialize(const T& value) { return ToJson(value).Write(); }

/// Reads a record from JSON; absent if the text is empty or invalid.
template <class T> std::optional<T> Deserialize(std::string_view text, std::string_view functionName = "Deserialize")
{
    if (text.empty()) return std::nullopt;
    Result<T> read = ParseRecord<T>(text, KeyMatch::AnyCase);
    if (read) return std::move(*read);
    PrintException(read.Error(), functionName);
    return std::nullopt;
}

/// Writes a record to a file, whose folder is created if it is missing.
template <class T> bool SerializeToFile(const T& value, const std::string& filePath)
{
    bool isWritten = Files::Write(filePath, Serialize(value));
    if (!isWritten) PrintException("can't write " + filePath, "SerializeToFile");
    return isWritten;
}

template <class T> std::optional<T> DeserializeFromFile(const std::string& filePath)
{
    Result<std::string> text = Files::Read(filePath);
    if (text) return Deserialize<T>(*text, "DeserializeFromFile");
    PrintException(text.Error(), "DeserializeFromFile");
    return std::nullopt;
}

}

namespace QVJsonExtensions {

/// Returns a record as JSON, in one line. Enumerations are written as numbers; by name only if `ignoreNullValues` is
/// set and `ignoreDefaultValues` isn't. At rest: nothing calls this yet.
template <class T>
std::string SerializeToJson(const T& value, bool ignoreNullValues, bool ignoreDefaultValues, bool, bool enumsAsText)
{
    bool hasNames = ignoreNullValues && !ignoreDefaultValues && enumsAsText;
    return ToJson(value, hasNames ? EnumStyle::Names : EnumStyle::Numbers).Write();
}

}

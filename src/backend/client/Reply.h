// Functions for reading replies and writing JSON. If a needed value is missing, reading ends and the request reports
// the reply as unreadable.
#pragma once

#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/JsonRecords.h"

#include <stdexcept>
#include <vector>

namespace Reply {

struct Unreadable : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Returns a member, which must exist and not be null.
const Json& Need(const Json& object, std::string_view key);
const Json::Items& NeedList(const Json& object, std::string_view key);
/// Converts an id, which servers write in several forms, to 32 hexadecimal digits.
std::string Id(std::string text);
/// Converts an id of 32 hexadecimal digits to the usual form: "01234567-89ab-cdef-0123-456789abcdef".
std::string DashedId(std::string id);
/// Reads "2026-12-24 18:30:00 +01:00"; absent for any other form.
std::optional<DateTime> Date(const Json& text);
/// Returns any kind of value as text: flags as "True" and "False", null as an empty text.
std::string Text(const Json& value);
/// Returns JSON as the backend expects it in a field: invisible characters and those outside ASCII are written like
/// "\u00e4".
std::string InAscii(std::string_view json);

template <class Record> void Into(Record& record, const Json& json)
{
    if (Result<void> read = FromJson(json, record); !read) throw Unreadable(read.Error());
}
template <class Record> Record As(const Json& json)
{
    Record record{};
    Into(record, json);
    return record;
}
/// Calls `read` for each item of the list, and returns the records. Items that can't be read are left out and logged.
template <class List, class Read> auto ListOf(const List& items, Read read)
{
    std::vector<decltype(read(items.front()))> records;
    for (const auto& item : items) {
        try {
            records.push_back(read(item));
        } catch (const Unreadable& problem) {
            Log::Warning(std::string("an entry of a reply is left out: ") + problem.what());
        }
    }
    return records;
}
template <class Record> std::vector<Record> ListOf(const Json::Items& items)
{
    return ListOf(items, [](const Json& item) { return item.IsNull() ? throw Unreadable("null") : As<Record>(item); });
}

}

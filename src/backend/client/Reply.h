// How replies are read and JSON is sent: what a reader needs and doesn't find ends it, and the request then reports the
// reply as unreadable.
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

/// The member, which must be there and not be null.
const Json& Need(const Json& object, std::string_view key);
const Json::Items& NeedList(const Json& object, std::string_view key);
/// Servers write ids in several forms. Here they are 32 hexadecimal digits.
std::string Id(std::string text);
/// Such an id as everybody else writes it: "01234567-89ab-cdef-0123-456789abcdef".
std::string DashedId(std::string id);
/// "2026-12-24 18:30:00 +01:00"; absent for anything else.
std::optional<DateTime> Date(const Json& text);
/// As text, whatever kind of value it is; "True" and "False", nothing for null.
std::string Text(const Json& value);
/// JSON as the backend wants it in a field: characters outside ASCII, and those that can't be seen, as "\u00e4".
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
/// One that can't be read is left out, and the log tells of it. The function makes a record of an item.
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

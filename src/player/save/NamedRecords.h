// Records that are saved by their places in a table. Their names are saved, too, so that a record is found again if
// another version of the table lists it elsewhere, and kept if the table lacks it.
//
//     m_unread = NamedRecords(saved);
//     std::string record = m_unread.Take("Ach_3", "Starman4");
//
//     NamedRecords records = m_unread;
//     records.Put("Ach_3", "Starman4", record);
//     return records.ToJson();
#pragma once

#include "engine/data/Json.h"

#include <string>

class NamedRecords
{
public:
    NamedRecords() = default;
    explicit NamedRecords(const Json& saved);

    /// Removes and returns the record with this name; in older saves without names, the one at this place. Empty if
    /// there is none.
    std::string Take(const std::string& place, const std::string& name);
    void Put(const std::string& place, const std::string& name, std::string record);
    Json ToJson() const;

private:
    // records, and the names of what they belong to, both by their places in the table
    Json m_records = Json::Object(), m_names = Json::Object();
};

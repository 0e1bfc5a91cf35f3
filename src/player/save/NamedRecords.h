// Records that are saved by their places in a table. What each is called lies beside them, so that whatever another
// table lists elsewhere is found again, and what it doesn't know stays.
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

    /// The record of that name; of an older save, which has no names, the one at that place. Empty where there is none.
    std::string Take(const std::string& place, const std::string& name);
    void Put(const std::string& place, const std::string& name, std::string record);
    Json ToJson() const;

private:
    Json m_records = Json::Object(), m_names = Json::Object(); // by their places
};

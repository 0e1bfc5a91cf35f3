#include "player/save/NamedRecords.h"

#include <algorithm>

static constexpr const char* namesKey = "names"; // key under which the names of the records are saved

NamedRecords::NamedRecords(const Json& saved) : m_records(saved)
{
    if (saved[namesKey].IsObject()) m_names = saved[namesKey];
    m_records.Remove(namesKey);
}

std::string NamedRecords::Take(const std::string& place, const std::string& name)
{
    const Json::Members& names = m_names.AllMembers();
    const auto named = std::ranges::find_if(names, [&](const auto& it) { return it.second.Text() == name; });
    // returns nothing, since the record at this place has another name
    if (named == names.end() && m_names.Has(place)) return {};
    const std::string key = named == names.end() ? place : named->first;
    std::string record = m_records[key].Text();
    m_records.Remove(key);
    m_names.Remove(key);
    return record;
}

void NamedRecords::Put(const std::string& place, const std::string& name, std::string record)
{
    // the record that was at this place until now isn't lost: it is kept under its own name
    if (const std::string before = m_names[place].Text(); !before.empty()) {
        m_records.Set(before, m_records[place]);
        m_names.Set(before, before);
    }
    m_records.Set(place, std::move(record));
    if (!name.empty()) m_names.Set(place, name);
}

Json NamedRecords::ToJson() const
{
    Json saved = m_records;
    if (m_names.Count() > 0) saved.Set(namesKey, m_names);
    return saved;
}

// An object in the player's save, which remembers what was read of it. The other members belong to later versions of
// the game, and are saved again.
//
//     SavedObject record(saved);
//     score = record["score"].Double();
//     m_laterFields = record.Unread();
#pragma once

#include "engine/data/Json.h"

#include <set>

class SavedObject
{
public:
    explicit SavedObject(const Json& object) : m_object(object) {}

    const Json* Find(const std::string& key) const
    {
        m_read.insert(key);
        return m_object.Find(key);
    }
    bool Has(const std::string& key) const { return Find(key) != nullptr; }
    const Json& operator[](const std::string& key) const
    {
        m_read.insert(key);
        return m_object[key];
    }
    Json Unread() const
    {
        Json unread = Json::Object();
        for (const auto& [key, value] : m_object.AllMembers())
            if (!m_read.contains(key)) unread.Set(key, value);
        return unread;
    }

private:
    const Json& m_object;
    mutable std::set<std::string> m_read;
};

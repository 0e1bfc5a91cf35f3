/*
 * Holds one file's preferences in memory: the constructor loads them, and Save writes the complete
 * set back. PutValue and the deletions end in Save, except DeleteKeyWithoutSave, with which a
 * caller can remove several keys and then call Save once. Objects don't share values, so two for
 * the same path would overwrite each other's changes.
 */
#include "services/utilities/QVPref.h"

#include "engine/data/KeptFiles.h"
#include "services/logging/Debug.h"

bool QVPref::isPrefLogsEnabled = false;

void QVPref::Log(const std::string& message)
{
    if (isPrefLogsEnabled) Debug::Log(message);
}

QVPref::QVPref(std::string filePath) : m_prefPath(std::move(filePath))
{
    Debug::Log("Creating new QVPref Object for path: " + m_prefPath);
    LoadSavedPrefData();
}

void QVPref::LoadSavedPrefData()
{
    std::optional<Json> json = KeptFiles::Read(m_prefPath, Json::ParseObject);
    // The values stay empty then, and the next Save writes a file with only what was put since.
    if (!json) return Debug::Log("No Data found for Pref Path: " + m_prefPath);
    for (const auto& [key, value] : json->AllMembers()) m_values.Put(key, PrefValue::FromJson(value));
}

void QVPref::PutValue(std::string_view key, PrefValue value)
{
    // Has to come before the move below, which gives the value away.
    Log("Putting value, Key: " + std::string(key) + ", Value: " + value.ToJson().Write());
    // A rejected value leaves the file untouched.
    if (!m_values.Put(key, std::move(value))) return Log("Key or Value is null");
    Save();
}

void QVPref::DeleteKeyWithoutSave(std::string_view key)
{
    m_values.Delete(key);
    Log("Delete Key from QVPlayerPref: " + std::string(key));
}

void QVPref::DeleteKey(std::string_view key)
{
    DeleteKeyWithoutSave(key);
    Save();
}

void QVPref::DeleteAll()
{
    m_values.all.clear();
    Save();
    Debug::Log("Deleted QVPlayerPref data");
}

void QVPref::DeleteAllKeyIfContains(std::string_view text)
{
    int count = m_values.DeleteAllIfContains(text);
    Save();
    Debug::LogFormat("Deleted QVPlayerPref Keys contains: {0}, Count: {1}", text, count);
}

void QVPref::Save() const
{
    Json::Members members;
    for (const auto& [key, value] : m_values.all) members.emplace_back(key, value.ToJson());
    KeptFiles::Write(m_prefPath, Json(std::move(members)).Write());
}

// Preferences in a JSON file of their own, apart from the player's usual ones. Every change is written at once. Main
// thread only. When they are read again, whole numbers are longs, and all others doubles.
// At rest: code that needs such preferences.
#pragma once

#include "services/utilities/PrefValues.h"

class QVPref
{
public:
    explicit QVPref(std::string filePath);

    void SetInt(std::string_view key, int value) { PutValue(key, value); }
    void SetString(std::string_view key, std::string value) { PutValue(key, std::move(value)); }
    void SetBool(std::string_view key, bool value) { PutValue(key, value); }
    void SetFloat(std::string_view key, float value) { PutValue(key, value); }
    void SetLong(std::string_view key, int64_t value) { PutValue(key, value); }
    void PutValue(std::string_view key, PrefValue value);

    bool HasKey(std::string_view key) const { return m_values.Has(key); }
    const PrefValue* GetValue(std::string_view key) const { return m_values.Find(key); }
    int GetInt(std::string_view key, int defaultValue) const { return m_values.GetInt(key, defaultValue); }
    std::string GetString(std::string_view key, std::string_view defaultValue) const
    {
        return m_values.GetString(key, defaultValue);
    }
    bool GetBool(std::string_view key, bool defaultValue) const { return m_values.GetBool(key, defaultValue); }
    float GetFloat(std::string_view key, float defaultValue) const { return m_values.GetFloat(key, defaultValue); }
    int64_t GetLong(std::string_view key, int64_t defaultValue) const { return m_values.GetLong(key, defaultValue); }

    void DeleteKeyWithoutSave(std::string_view key);
    void DeleteKey(std::string_view key);
    void DeleteAll();
    void DeleteAllKeyIfContains(std::string_view text);
    void Save() const;

    const PrefValues::Dictionary& GetDictionary() const { return m_values.all; }

    /// Whether these objects log what they read and write.
    static bool isPrefLogsEnabled;

private:
    void LoadSavedPrefData();
    static void Log(const std::string& message);

    std::string m_prefPath;
    PrefValues m_values;
};

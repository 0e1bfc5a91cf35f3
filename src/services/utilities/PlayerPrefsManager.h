// The game's own settings on this device, stored in the engine's preferences.
#pragma once

#include "engine/data/JsonRecords.h"
#include "engine/data/Preferences.h"

namespace PlayerPrefsManager {

inline int GetInt(std::string_view key, int defaultValue = 0) { return Preferences::GetInt(key, defaultValue); }
inline float GetFloat(std::string_view key, float defaultValue = 0) { return Preferences::GetFloat(key, defaultValue); }
inline std::string GetString(std::string_view key, std::string_view defaultValue = {})
{
    return Preferences::GetText(key, defaultValue);
}
inline void SetInt(std::string_view key, int value) { Preferences::SetInt(key, value); }
inline void SetFloat(std::string_view key, float value) { Preferences::SetFloat(key, value); }
inline void SetString(std::string_view key, std::string value) { Preferences::SetText(key, std::move(value)); }

/// Stores a bool as 1 or 0. When it is read, any other number counts as false.
inline void SetBool(std::string_view key, bool value) { Preferences::SetInt(key, value ? 1 : 0); }
inline bool GetBool(std::string_view key, bool defaultValue = false)
{
    return Preferences::Has(key) ? Preferences::GetInt(key) == 1 : defaultValue;
}

/// Stores an object that Fields can describe.
template <class T> void SetObject(std::string_view key, const T& value)
{
    Preferences::SetText(key, ToJson(value).Write());
}
template <class T> T GetObject(std::string_view key) { return ParseRecord<T>(Preferences::GetText(key)).ValueOr({}); }

inline bool HasKey(std::string_view key) { return Preferences::Has(key); }
inline void DeleteKey(std::string_view key) { Preferences::Delete(key); }
inline void DeleteAll() { Preferences::DeleteAll(); }
inline void Save() { Preferences::Save(); }

}

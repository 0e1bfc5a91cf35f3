// The preferences that all services share, in one file of their data folder. Changes are written at the end of the
// frame. The services' start creates the store, or else the first use. Main thread only.
#pragma once

#include "services/utilities/PrefValues.h"

namespace QVPlayerPref {

void CreateInstance();

void SetInt(std::string_view key, int value);
void SetString(std::string_view key, std::string value);
void SetBool(std::string_view key, bool value);
void SetFloat(std::string_view key, float value);
void SetDouble(std::string_view key, double value); // At rest: nothing calls this yet
void SetLong(std::string_view key, int64_t value);
void PutValue(std::string_view key, PrefValue value);

/// The following functions return a value by its key; the default if there is none, or it can't be converted. GetFloat
/// and GetLong only return values that were stored with that type.
int GetInt(std::string_view key, int defaultValue);
std::string GetString(std::string_view key, std::string_view defaultValue);
bool GetBool(std::string_view key, bool defaultValue);
float GetFloat(std::string_view key, float defaultValue);
double GetDouble(std::string_view key, double defaultValue);
int64_t GetLong(std::string_view key, int64_t defaultValue);
/// Returns the value of any type; null if there is none.
const PrefValue* GetValue(std::string_view key);

// Returns whether the key has a value; false before the store exists, which this function doesn't create.
bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
void DeleteAll();
void DeleteAllKeyIfContains(std::string_view text); // At rest: nothing calls this yet
void Save();

}

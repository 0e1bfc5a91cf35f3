// Small values that the game remembers after it is closed, by key, in one file of the data folder. Main thread only.
#pragma once

#include <functional>
#include <string>
#include <string_view>

class Json;

namespace Preferences {

/// The stored value, or `otherwise` if there is none of that type.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0.0f);
std::string GetText(std::string_view key, std::string_view otherwise = {});

/// The text from the file's previous copy, as it was when the game started: for texts that turn out to be damaged.
std::string GetTextBefore(std::string_view key);

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

/// Removes all values whose keys `isChosen` accepts, then stores those in `coming`. Returns the removed ones.
Json Exchange(const std::function<bool(const std::string& key)>& isChosen, const Json& coming);

/// Writes changes now. Otherwise they are written within a second, and when the game ends.
void Save();
/// Writes changes at the end of this frame, when values that belong together are complete.
void SaveAfterFrame();
/// Writes a copy of all values into another file of the data folder.
void SaveCopy(std::string_view path);
/// Reads the file, as at the game's start.
void Load();
/// From now on, keeps the values in that file of the data folder. If it doesn't exist, it starts with the current
/// values.
void Use(const std::string& path);

void Start();

}

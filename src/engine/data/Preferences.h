// Small values that the game remembers between runs, by key, in one file of the data folder. Main thread only.
#pragma once

#include <functional>
#include <string>
#include <string_view>

class Json;

namespace Preferences {

/// The value as it was stored; what the caller gives where there is none of that kind.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0.0f);
std::string GetText(std::string_view key, std::string_view otherwise = {});

/// As the file's copy from before had it when the game started: for a text that can't be read any more.
std::string GetTextBefore(std::string_view key);

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

/// All whose keys are chosen go, and are returned; those come in their place.
Json Exchange(const std::function<bool(const std::string& key)>& isChosen, const Json& coming);

/// Has what changed written now. Otherwise it happens within a second, and when the game ends.
void Save();
/// As soon as this frame is over: by then, nothing that belongs together is half done.
void SaveAfterFrame();
/// All values as they are now, into another file of the data folder.
void SaveCopy(std::string_view path);
/// Reads the file, as it happens when the game starts.
void Load();
/// From now on they lie in that file of the data folder; where there is none, it begins as they are now.
void Use(const std::string& path);

void Start();

}

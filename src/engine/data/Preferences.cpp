/*
 * Keeps values by key in a map in memory and mirrors them to a JSON file. The first access reads
 * the file; setters change only the map and mark it as changed. Once Start has run, SaveNowAndThen
 * writes the changes at Loop::AfterDraw, when 0.8 seconds have passed since the last write or
 * SaveAfterFrame was called. The state has no lock, so the calls must not overlap.
 */
#include "engine/data/Preferences.h"

#include "engine/base/Event.h"
#include "engine/data/Json.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"

#include <map>

namespace Preferences {
namespace {

constexpr double secondsBetweenWrites = 0.8;

struct State
{
    std::string file = "Preferences.json";
    std::map<std::string, Json, std::less<>> values;
    Json before;
    bool isLoaded = false;
    bool isChanged = false;
    bool isUrgent = false;
    double lastWrite = 0.0;
    Connection afterFrame;
};
State& Get()
{
    static State* state = new State;
    if (!state->isLoaded) {
        // Set before loading, because Load calls Get itself: otherwise the two would call each
        // other without end.
        state->isLoaded = true;
        Preferences::Load();
    }
    return *state;
}

const Json& Find(std::string_view key)
{
    // One lasting value for unknown keys, since the function returns a reference.
    static const Json none;
    auto known = Get().values.find(key);
    return known == Get().values.end() ? none : known->second;
}

void Set(std::string_view key, Json value)
{
    Json& kept = Get().values[std::string(key)];
    // Storing the same value again causes no write.
    if (kept == value) return;
    kept = std::move(value);
    Get().isChanged = true;
}

void Write(std::string_view path)
{
    Json::Members members(Get().values.begin(), Get().values.end());
    KeptFiles::Write(Storage::PathOf(path), Json(std::move(members)).WriteIndented());
}

void SaveNowAndThen()
{
    // After a write at 10.0 s, a change at 10.3 s waits until 10.8 s, unless it is urgent.
    const bool isTime = Get().isUrgent || Time::RealSinceStart() - Get().lastWrite >= secondsBetweenWrites;
    if (isTime) Preferences::Save();
}

}
}

int Preferences::GetInt(std::string_view key, int otherwise)
{
    const Json& value = Find(key);
    return value.IsInt() ? value.Int() : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise)
{
    const Json& value = Find(key);
    return value.IsDouble() ? value.Float() : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) { return Find(key).Text(otherwise); }

// Load alone fills `before`, so later saves don't alter what is returned here.
std::string Preferences::GetTextBefore(std::string_view key) { return Get().before[key].Text(); }

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }

bool Preferences::Has(std::string_view key) { return Get().values.contains(key); }

void Preferences::Delete(std::string_view key)
{
    auto known = Get().values.find(key);
    if (known == Get().values.end()) return;
    Get().values.erase(known);
    Get().isChanged = true;
}

void Preferences::DeleteAll()
{
    Get().isChanged |= !Get().values.empty();
    Get().values.clear();
}

// Removal comes first, so that a coming value stays even if `isChosen` accepts its key. A value
// that is overwritten without being chosen isn't among the returned ones.
Json Preferences::Exchange(const std::function<bool(const std::string& key)>& isChosen, const Json& coming)
{
    State& state = Get();
    Json gone = Json::Object();
    std::erase_if(state.values, [&](const auto& value) {
        if (!isChosen(value.first)) return false;
        gone.Set(value.first, value.second);
        return true;
    });
    for (const auto& [key, value] : coming.AllMembers()) state.values[key] = value;
    state.isChanged = true;
    return gone;
}

void Preferences::Save()
{
    State& state = Get();
    // Cleared even if nothing changed, or the haste would carry over to a later change.
    state.isUrgent = false;
    if (!state.isChanged) return;
    state.lastWrite = Time::RealSinceStart();
    state.isChanged = false;
    Write(state.file);
}
void Preferences::SaveAfterFrame() { Get().isUrgent = true; }
void Preferences::SaveCopy(std::string_view path) { Write(path); }

// Drops changes that weren't saved. If the file can't be read, no values remain.
void Preferences::Load()
{
    State& state = Get();
    state.values.clear();
    state.isChanged = false;
    state.before = Json::Parse(KeptFiles::ReadBefore(Storage::PathOf(state.file)), JsonLimits::Own()).ValueOr({});
    std::optional<Json> json = KeptFiles::Read(Storage::PathOf(state.file), Json::ParseObject);
    if (!json) return;
    for (const auto& [key, value] : json->AllMembers()) state.values[key] = value;
}

void Preferences::Use(const std::string& path)
{
    State& state = Get();
    if (state.file == path) return;
    // The old file gets its changes first, since Load empties the map.
    Save();
    auto values = state.values;
    state.file = path;
    Load();
    // A file with values of its own wins; otherwise the previous values move in and are written at
    // once.
    if (!state.values.empty()) return;
    state.values = std::move(values);
    state.isChanged = true;
    Save();
}

void Preferences::Start() { Get().afterFrame = Loop::AfterDraw().Connect(SaveNowAndThen); }

/*
 * Keeps the preferences in memory and writes them as a whole. Setters and getters reach the values
 * through Loaded, which reads the file on the first call; HasKey and the deletions work only on a
 * store that already exists. A change merely sets s_hasChanged. SaveChanges, which runs after
 * drawing and at the engine's end, then calls Save once for however many changes a frame has made.
 */
#include "services/utilities/QVPlayerPref.h"

#include "engine/Engine.h"
#include "engine/data/KeptFiles.h"
#include "engine/scene/Loop.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"

constexpr const char* PREF_FILE_NAME = "QVPlayerPref.bin";

static std::unique_ptr<PrefValues>& Store()
{
    // The pointer is allocated once and never freed, so the values outlast static objects whose
    // destructors may still use them.
    static auto* store = new std::unique_ptr<PrefValues>;
    return *store;
}

static bool s_hasChanged = false;

static void SaveChanges()
{
    if (s_hasChanged) QVPlayerPref::Save();
}

static PrefValues& Loaded()
{
    QVPlayerPref::CreateInstance();
    return *Store();
}

static std::string PrefPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/" + PREF_FILE_NAME; }

void QVPlayerPref::CreateInstance()
{
    // A second call must stop here, since reading the file again would discard changes that aren't
    // saved yet.
    if (Store()) return;
    Debug::LogImportant("Creating new QVPlayerPref Object");
    Debug::LogImportant("Data path for QV Pref: {0}", PrefPath());
    Store() = std::make_unique<PrefValues>();
    auto saved = KeptFiles::ReadRecord<PrefValues::Dictionary>(PrefPath());
    if (!saved) Debug::Log("No Data found for QVPlayerPrefData");
    // Without a readable file the store starts empty, and getters return their defaults.
    Store()->all = std::move(saved).value_or(PrefValues::Dictionary());
    // Static, so that the connection outlives this call.
    static Connection afterFrame;
    afterFrame = Loop::AfterDraw().Connect(SaveChanges);
    // Catches changes made after the last drawn frame.
    Engine::AtEnd(SaveChanges);
}

void QVPlayerPref::SetInt(std::string_view key, int value) { PutValue(key, value); }
void QVPlayerPref::SetString(std::string_view key, std::string value) { PutValue(key, std::move(value)); }
void QVPlayerPref::SetBool(std::string_view key, bool value) { PutValue(key, value); }
void QVPlayerPref::SetFloat(std::string_view key, float value) { PutValue(key, value); }
void QVPlayerPref::SetDouble(std::string_view key, double value) { PutValue(key, value); }
void QVPlayerPref::SetLong(std::string_view key, int64_t value) { PutValue(key, value); }

void QVPlayerPref::PutValue(std::string_view key, PrefValue value)
{
    // Returns before Loaded, so an empty key neither creates the store nor causes a write.
    if (key.empty()) return Debug::LogFormat("Key or Value is null, key: , Value: {0}", value.ToJson().Write());
    // The result is or-ed in: a Put that returns false must not cancel the save that an earlier
    // change is waiting for.
    s_hasChanged |= Loaded().Put(key, std::move(value));
}

int QVPlayerPref::GetInt(std::string_view key, int defaultValue) { return Loaded().GetInt(key, defaultValue); }
std::string QVPlayerPref::GetString(std::string_view key, std::string_view defaultValue)
{
    return Loaded().GetString(key, defaultValue);
}
bool QVPlayerPref::GetBool(std::string_view key, bool defaultValue) { return Loaded().GetBool(key, defaultValue); }
float QVPlayerPref::GetFloat(std::string_view key, float defaultValue) { return Loaded().GetFloat(key, defaultValue); }
double QVPlayerPref::GetDouble(std::string_view key, double defaultValue)
{
    return Loaded().GetDouble(key, defaultValue);
}
int64_t QVPlayerPref::GetLong(std::string_view key, int64_t defaultValue)
{
    return Loaded().GetLong(key, defaultValue);
}
const PrefValue* QVPlayerPref::GetValue(std::string_view key) { return Loaded().Find(key); }

bool QVPlayerPref::HasKey(std::string_view key) { return Store() && Store()->Has(key); }

void QVPlayerPref::DeleteKey(std::string_view key)
{
    if (!Store()) return;
    Store()->Delete(key);
    // Set even if the key had no value; the file is then written once more with the same content.
    s_hasChanged = true;
    Debug::LogFormat("Delete Key from QVPlayerPref: {0}", key);
}

void QVPlayerPref::DeleteAll()
{
    if (!Store()) return;
    Store()->all.clear();
    s_hasChanged = true;
    Debug::Log("Deleted QVPlayerPref data");
}

void QVPlayerPref::DeleteAllKeyIfContains(std::string_view text)
{
    if (!Store()) return;
    int count = Store()->DeleteAllIfContains(text);
    s_hasChanged = true;
    Debug::LogFormat("Deleted QVPlayerPref Keys contains: {0}, Count: {1}", text, count);
}

void QVPlayerPref::Save()
{
    // Clears the flag also when Save is called directly, so the end of the frame doesn't write the
    // same values again.
    s_hasChanged = false;
    if (Store()) KeptFiles::Write(PrefPath(), ToJson(Store()->all).Write());
}

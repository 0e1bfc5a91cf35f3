#include "player/save/PlayerSaveData.h"

#include "engine/data/DateTime.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/save/PlayersHere.h"
#include "player/save/ReplacedSaves.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

static constexpr const char* SAVE_PREFS = "SavePrefs"; // key of the preference that says whether this device has a save

PlayerSaveData::PlayerSaveData(std::vector<Section> sections, std::function<std::string()> summary)
    : m_sections(std::move(sections)), m_summary(std::move(summary))
{
    ListenToServer();
}

// --- Marking changes

static PlayerSaveData* Current() { return GameManager::Manager<PlayerSaveData>(); }

void PlayerSaveData::MarkDirty(eSave dirty)
{
    if (PlayerSaveData* save = Current()) save->SetDirty(dirty, false, false);
}

void PlayerSaveData::MarkForLater(eSave changed)
{
    if (PlayerSaveData* save = Current()) save->m_dirty = save->m_dirty | changed;
}

void PlayerSaveData::GainWithTime(const std::function<void()>& gain)
{
    PlayerSaveData* save = Current();
    if (!save) return gain();
    const double& progression = GameManager::m_instance->m_fOverAllGameProgressionCount;
    const double before = progression;
    gain();
    save->m_news.GainWithTime(std::max(progression - before, 0.0));
}

void PlayerSaveData::RefreshProfile()
{
    if (PlayerSaveData* save = Current()) save->Mark(eSave::ALL);
    OnProfileChanged();
}

void PlayerSaveData::Mark(eSave dirty, bool isForServer)
{
    m_news.Change(isForServer);
    m_dirty = m_dirty | dirty;
    m_untold = m_untold | dirty;
    ++_saveCount;
}

void PlayerSaveData::SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer)
{
    std::string isBatched = PluginsManager::GetVariableValue("OPTIMIAL_SAVING");
    if (!isBatched.empty() && isBatched != "1") return Save(bForcedLocal, bForcedServer, false);
    Mark(dirty, bForcedServer);
    if (bForcedLocal || bForcedServer) SaveNow();
    if (bForcedServer) SaveToServer(true);
}

void PlayerSaveData::Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal)
{
    Mark(eSave::ALL, bForcedServer);
    if (!bForcedLocal) return;
    SaveNow();
    if (!bOnlyLocal) SaveToServer(bForcedServer);
}

void PlayerSaveData::SaveWhatWaits()
{
    if (_saveCount > 0 || m_dirty != eSave::NONE) SaveNow();
}

void PlayerSaveData::LateSaveStep(int season)
{
    if (eSave changed = std::exchange(m_untold, eSave::NONE); changed != eSave::NONE) OnChanged(changed);
    if (_saveCount > (season > 0 ? RemoteSwitches::Get().LocalSaveCounter : 0)) SaveLocal();
    if (GameManager::m_state != eGameState::MENU) return;
    if (m_isChangedElsewhere)
        LookAtServers();
    else if (m_news.IsWaiting())
        SaveToServer(false);
}

// --- Writing

bool PlayerSaveData::PackSave()
{
    if (!_loaded || GameManager::m_instance->UnpackSaveInProgress || !GameManager::IsInitializationComplete())
        return false;
    // forgets the marks before the sections are packed: what is marked from then on belongs to the next write
    eSave dirty = std::exchange(m_dirty, eSave::NONE);
    bool isAll = dirty == eSave::NONE || Has(dirty, eSave::ALL);
    m_news.Pack(GetLocalSyncInfo(), GameManager::m_instance->m_fOverAllGameProgressionCount);
    Json packed = Json::Object(); // written to a new object, since sections may read the old save while they are packed
    m_changed.clear();
    for (const Section& section : m_sections) {
        const Json* known = _data.Find(section.key);
        bool isPacked = isAll || !known || section.packedFor == eSave::NONE || Has(dirty, section.packedFor);
        Json value = isPacked ? section.pack() : *known;
        if (value.IsNull() && section.isGoneWithNull) PlayerPrefsManager::DeleteKey(section.key);
        if (value.IsNull()) continue;
        if (isPacked) {
            dirty = dirty | section.marks;
            m_changed.push_back(section.key);
        }
        packed.Set(section.key, std::move(value));
    }
    _data = std::move(packed);
    return true;
}

/// Writes the save to the disk after this frame.
void PlayerSaveData::SaveNow()
{
    SaveLocal();
    Preferences::SaveAfterFrame();
}

/// Writes the save to the preferences, which write themselves to the disk between frames, in one piece.
void PlayerSaveData::SaveLocal()
{
    if (!PackSave()) return;
    _saveCount = 0;
    m_news.Write();
    PlayerPrefsManager::SetString(SAVE_PREFS, "LOCALDATA");
    for (const std::string& key : m_changed) PlayerPrefsManager::SetString(key, _data[key].Write());
}

// --- Reading

/// Keeps a damaged text as a file, so that it can be repaired by hand.
void PlayerSaveData::KeepAside(const std::string& key, std::string text)
{
    std::string name = Text::Format("damaged/{0}-{1}.json", key, DateTime::UtcNow().UnixMilliseconds());
    GameLog::Error("Some of the save's section " + key + " can't be read. All of it is kept as " + name);
    KeptFiles::Write(Storage::PathOf(name), std::move(text));
    ReplacedSaves::LeaveFew("damaged", key + "-");
}

/// Returns the section as it was before the last write. Null if that isn't known, belongs to another player, or equals
/// `now`.
static Json BeforeLastWrite(const std::string& key, const Json& now)
{
    if (!PlayersHere::WasCurrentBefore()) return {};
    Json before = Json::Parse(Preferences::GetTextBefore(key), JsonLimits::Own()).ValueOr({});
    return before == now ? Json() : before;
}

Routine PlayerSaveData::Load()
{
    m_news = {};
    PlayersHere::Arrive();
    Json data = ReadLocal();
    _loaded = true;
    constexpr size_t fewest = 2; // fewest keys of a save that contains a player
    if (data.Count() >= fewest) co_await UnpackSave(std::move(data));
}

Json PlayerSaveData::ReadLocal() const
{
    Json data = Json::Object();
    for (const Section& section : m_sections) {
        std::string text = PlayerPrefsManager::GetString(section.key);
        if (text.empty()) continue;
        Result<Json> value = Json::Parse(text, JsonLimits::Own());
        if (!value) KeepAside(section.key, text);
        Json known = value ? std::move(*value) : BeforeLastWrite(section.key, {});
        if (!known.IsNull()) data.Set(section.key, std::move(known));
    }
    return data;
}

Routine PlayerSaveData::LoadSection(const Section& section, Json value, bool& isSound)
{
    isSound = true;
    if (section.loadSlowly)
        co_await section.loadSlowly(std::move(value), isSound);
    else if (section.load)
        isSound = section.load(value);
}

Routine PlayerSaveData::UnpackSave(Json data)
{
    struct InProgress
    {
        InProgress() { GameManager::m_instance->UnpackSaveInProgress = true; }
        ~InProgress()
        {
            if (GameManager::m_instance) GameManager::m_instance->UnpackSaveInProgress = false;
        }
    } inProgress;
    _data = data;
    for (size_t i = 0; i < m_sections.size(); ++i) {
        const Section& section = m_sections[i];
        const Json value = data[section.key];
        if (value.IsNull()) continue;
        bool isSound = true;
        co_await LoadSection(section, value, isSound);
        if (isSound) continue;
        KeepAside(section.key, value.Write());
        const Json before = BeforeLastWrite(section.key, value);
        if (before.IsNull()) continue;
        co_await LoadSection(section, before, isSound);
        // if the section from before the last write is damaged, too, the newer one is used as far as it can be read
        if (!isSound) co_await LoadSection(section, value, isSound);
    }
}

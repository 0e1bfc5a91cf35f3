#include "player/save/PlayerSaveData.h"

#include "core/data/PackedText.h"
#include "engine/data/DateTime.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/save/PlayersHere.h"
#include "player/save/ReplacedSaves.h"
#include "player/save/SectionKeys.h"
#include "services/logging/GameLog.h"
#include "services/platform/Device.h"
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
    m_news.OnSaveChanged(isForServer);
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

void PlayerSaveData::SaveMarkedSections()
{
    if (_saveCount > 0 || m_dirty != eSave::NONE) SaveNow();
}

void PlayerSaveData::LateSaveStep(int season)
{
    if (eSave changed = std::exchange(m_untold, eSave::NONE); changed != eSave::NONE) OnChanged(changed);
    if (_saveCount > (season > 0 ? RemoteSwitches::Get().LocalSaveCounter : 0)) SaveLocal();
    if (GameManager::m_state != eGameState::MENU) return;
    if (m_isChangedElsewhere)
        CheckServersSave();
    else if (m_news.IsWaiting())
        SaveToServer(false);
}

// --- Other versions of the game

std::vector<std::string> PlayerSaveData::KeysHere() const
{
    std::vector<std::string> known;
    for (const Section& section : m_sections) known.push_back(section.key);
    return SectionKeys::Here(known);
}

bool PlayerSaveData::IsKnown(const std::string& key) const
{
    return std::ranges::find(m_sections, key, &Section::key) != m_sections.end();
}

bool PlayerSaveData::IsOfLaterVersion(const Json& save) const
{
    return std::ranges::any_of(m_sections, [&](const Section& section) {
        return section.version &&
               Device::VersionCode(section.version(save[section.key].Text())) > Device::VersionCode();
    });
}

bool PlayerSaveData::IsWhole(const Json& save) const
{
    return std::ranges::none_of(m_sections, [&](const Section& each) { return each.isLost && each.isLost(save); });
}

bool PlayerSaveData::LeavesAllToLaterVersion()
{
    Json save = Json::Object();
    for (const Section& section : m_sections)
        if (section.version)
            save.Set(section.key,
                     Json::Parse(PlayerPrefsManager::GetString(section.key), JsonLimits::Own()).ValueOr({}));
    if (!IsOfLaterVersion(save)) return false;
    KeptFiles::WriteNoMore();
    LeaveToLaterVersion();
    return true;
}

void PlayerSaveData::LeaveToLaterVersion()
{
    GameLog::Warn("The save is of a later version of the game, and is left to it");
    m_isOfLaterVersion = true;
    Close();
}

// --- Writing

/// Adds the fields of the saved section that this version of the game doesn't know.
static void AddLaterFields(const PlayerSaveData::Section& section, Json& packed, const Json& saved)
{
    if (section.hasMembers)
        for (const auto& [key, value] : saved.AllMembers())
            if (!packed.Has(key)) packed.Set(key, value);
    const bool isBetween = !section.betweenFields.empty();
    const std::string_view sign = isBetween ? section.betweenFields : section.fieldEnd;
    if (sign.empty()) return;
    const size_t known = Text::Split(packed.Text(), sign).size() - (isBetween ? 0 : 1);
    if (const std::string rest = PackedText::Rest(saved.Text(), sign, known); !rest.empty())
        packed = packed.Text() + std::string(section.betweenFields) + rest;
}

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
        if (value.IsNull()) {
            if (section.isGoneWithNull)
                PlayerPrefsManager::DeleteKey(section.key);
            else if (known)
                packed.Set(section.key, *known);
            continue;
        }
        if (isPacked && known) AddLaterFields(section, value, *known);
        if (isPacked) {
            dirty = dirty | section.marks;
            m_changed.push_back(section.key);
        }
        packed.Set(section.key, std::move(value));
    }
    for (const auto& [key, section] : _data.AllMembers())
        if (!IsKnown(key)) packed.Set(key, section);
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
    m_news.OnSaveWritten();
    PlayerPrefsManager::SetString(SAVE_PREFS, "LOCALDATA");
    WriteSections(_data, m_changed);
    SectionKeys::StoreHere(SectionKeys::Of(_data));
}

void PlayerSaveData::WriteSections(const Json& save, const std::vector<std::string>& keys)
{
    for (const std::string& key : keys) PlayerPrefsManager::SetString(key, save[key].Write());
}

// --- Reading

/// Keeps a damaged text as a file, so that it can be repaired by hand.
void PlayerSaveData::StoreDamagedText(const std::string& key, std::string text)
{
    std::string name = Text::Format("damaged/{0}-{1}.json", key, DateTime::UtcNow().UnixMilliseconds());
    GameLog::Error("Some of the save's section " + key + " can't be read. All of it is kept as " + name);
    KeptFiles::Write(Storage::PathOf(name), std::move(text));
    ReplacedSaves::DeleteOldCopies("damaged", key + "-");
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
    PlayersHere::OnGameStart();
    Json data = ReadLocal();
    _loaded = true;
    constexpr size_t fewest = 2; // fewest keys of a save that contains a player
    if (data.Count() >= fewest) co_await UnpackSave(std::move(data));
}

Json PlayerSaveData::ReadLocal() const
{
    Json data = Json::Object();
    for (const std::string& key : KeysHere()) {
        std::string text = PlayerPrefsManager::GetString(key);
        if (text.empty()) continue;
        Result<Json> value = Json::Parse(text, JsonLimits::Own());
        if (!value) StoreDamagedText(key, text);
        Json known = value ? std::move(*value) : BeforeLastWrite(key, {});
        if (!known.IsNull()) data.Set(key, std::move(known));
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
        if (value.IsNull() && !(section.isLost && section.isLost(data))) continue;
        bool isSound = true;
        co_await LoadSection(section, value, isSound);
        if (isSound) continue;
        StoreDamagedText(section.key, value.Write());
        const Json before = BeforeLastWrite(section.key, value);
        if (before.IsNull()) continue;
        co_await LoadSection(section, before, isSound);
        // if the section from before the last write is damaged, too, the newer one is used as far as it can be read
        if (!isSound) co_await LoadSection(section, value, isSound);
    }
}

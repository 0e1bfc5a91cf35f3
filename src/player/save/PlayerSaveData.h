// The player's whole save: named sections, which their owners pack and load. Whoever changes something that is saved
// marks its section; what is marked is written a moment later, in one piece. The game manager owns it.
//
//     PlayerSaveData::MarkDirty(eSave::WALLET | eSave::MY_PLAYER);
//
// It lies in the settings of this device, which are kept twice: a crash costs a second at most.
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Json.h"
#include "engine/scene/Routine.h"
#include "player/save/eSave.h"

#include <functional>
#include <string>
#include <vector>

// At rest: the copy at the server.
class PlayerSaveData
{
public:
    using eSave = ::eSave;

    /// One of the keys that the save has. The order of the sections is that in which they are packed and loaded.
    struct Section
    {
        std::string key;
        eSave packedFor = eSave::NONE; // any of these marks; NONE: it is packed each time
        eSave marks = eSave::NONE;     // what else is packed with it, further down
        std::function<Json()> pack;    // a text or an object; null where its owner doesn't stand
        /// In place of what is there. False where some of it made no sense: its text is then kept aside, and the one
        /// from before the last write tried.
        std::function<bool(const Json& value)> load;
        /// In place of it, for what takes longer than a frame.
        std::function<Routine(Json value, bool& isSound)> loadSlowly;
    };

    explicit PlayerSaveData(std::vector<Section> sections) : m_sections(std::move(sections)) {}

    /// Of the game that runs; does nothing without one.
    static void MarkDirty(eSave dirty);
    /// The player has something more, or less: all that was marked since the last frame. What a screen shows of him
    /// follows it.
    static inline auto& OnChanged = *new Event<eSave>;
    /// Others are to see it too.
    static void RefreshProfile();
    static inline auto& OnProfileChanged = *new Event<>;

    /// Forced, it is written at once, on the device or on the server too.
    void SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer);
    /// All sections. Without force they are only marked.
    void Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal);
    /// What was marked and not written yet.
    void SaveWhatWaits();
    /// The same at the end of a frame, which also tells of what changed in it. After the story's first season, which
    /// has the number 0, several changes share a write: more than the remote variable "LOCAL_SAVE_COUNTER" says.
    void LateSaveStep(int season);

    /// When the game starts. Nothing is written before.
    Routine Load();
    /// Forgets everything, here or on the server too. The settings stay until the next save.
    void ClearAll(bool bFromServer);
    /// No save from here on.
    void Close() { _loaded = false; }

    bool Loaded() const { return _loaded; }
    bool IsEmpty() const { return _data.Count() == 0; }
    /// Null for a section that isn't there or isn't an object.
    const Json& GetSavedData(std::string_view key) const;
    /// The save as it was last packed or loaded.
    const Json& Data() const { return _data; }

private:
    void Mark(eSave dirty);
    /// Marked sections anew, all others as they were. False while the player isn't known yet.
    bool PackSave();
    void SaveLocal();
    Json ReadLocal() const;
    Routine UnpackSave(Json data);
    static Routine LoadSection(const Section& section, Json value, bool& isSound);

    std::vector<Section> m_sections;
    std::vector<std::string> m_changed; // keys that were packed anew
    Json _data = Json::Object();
    eSave m_dirty = eSave::NONE;
    eSave m_untold = eSave::NONE; // what nobody has heard of yet
    int _saveCount = 0;           // changes since it was last written
    bool _loaded = false;
};

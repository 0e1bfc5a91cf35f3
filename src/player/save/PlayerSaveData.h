// The player's whole save: named sections, which their owners pack and load. Code that changes something that is saved
// marks its section; what is marked is written a moment later, in one piece. The game manager owns it.
//
//     PlayerSaveData::MarkDirty(eSave::WALLET | eSave::MY_PLAYER);
//
// It lies in the settings of this device, which are kept twice: a crash costs a second at most. Who has an account
// finds a copy at the server on every device; whichever of the two is further on takes the other's place.
#pragma once

#include "engine/base/Connections.h"
#include "engine/data/Json.h"
#include "engine/scene/Routine.h"
#include "player/save/SaveNews.h"
#include "player/save/ServerSave.h"
#include "player/save/TwoSaves.h"
#include "player/save/eSave.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct QV_User;

class PlayerSaveData : public Tracked
{
public:
    using eSave = ::eSave;

    /// One of the keys that the save has. The order of the sections is that in which they are packed and loaded.
    struct Section
    {
        std::string key;
        eSave packedFor = eSave::NONE; // any of these marks; NONE: it is packed each time
        eSave marks = eSave::NONE;     // what else is packed with it, further down
        bool isGoneWithNull = false;   // else what was kept stays where its owner packs nothing
        std::function<Json()> pack;    // a text or an object; null where its owner doesn't stand
        /// In place of what is there. False where some of it made no sense: its text is then kept aside, and the one
        /// from before the last write tried.
        std::function<bool(const Json& value)> load;
        /// In place of it, for what takes longer than a frame.
        std::function<Routine(Json value, bool& isSound)> loadSlowly;
        /// What a text of it says of how far its player has come; most say nothing.
        std::function<void(const std::string& packed, SavedProgress& progress)> tell;
    };

    /// The summary is what other players read of this one.
    explicit PlayerSaveData(std::vector<Section> sections, std::function<std::string()> summary = {});

    /// Of the game that runs; does nothing without one.
    static void MarkDirty(eSave dirty);
    /// For what changes many times a second: it comes with the next write, or before the game may end.
    static void MarkForLater(eSave changed);
    /// For what the player gains by waiting, on each device: it is no news for the servers.
    static void GainWithTime(const std::function<void()>& gain);
    /// The player has something more, or less: all that was marked since the last frame. Screens that show the player
    /// follow it.
    [[clang::no_destroy]] static inline constinit Event<eSave> OnChanged;
    /// Others are to see it too.
    static void RefreshProfile();
    [[clang::no_destroy]] static inline constinit Event<> OnProfileChanged;

    /// Forced, it is written at once, on the device or on the server too.
    void SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer);
    /// All sections. Without force they are only marked.
    void Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal);
    /// What was marked and not written yet.
    void SaveWhatWaits();
    /// The same at the end of a frame, which also tells of what changed in it. After the story's first season, which
    /// has the number 0, several changes share a write: more than the remote variable "LOCAL_SAVE_COUNTER" says.
    void LateSaveStep(int season);

    // --- The copy at the server

    /// The server has a copy for the player's other devices.
    bool HasServerCopy() const;
    /// In this run the server was told of this save, or its copy was found to be no newer.
    bool IsKnownToServer() const { return m_sent.IsOfAccount(); }
    /// The player has played or won something since the save was last written.
    bool HasNews() const { return m_news.IsThere(); }
    /// Without force at most every few seconds, unless the player has come a good deal further.
    void SaveToServer(bool bForced);
    /// Before the game ends: another device goes on from what the server has.
    void SendWhatWaits();
    /// Fetches it and compares the two, see TwoSaves. Nothing is sent before that once another device has written it.
    void GetServerSaveData(const std::string& tag = "gameData");
    /// The player goes on with this one; the server may also have none.
    [[clang::no_destroy]] static inline constinit Event<> OnServerCopyIsOlder;
    /// The player is to go on with the server's, by GoOnWithServers. While the game starts, it does so by itself.
    [[clang::no_destroy]] static inline constinit Event<> OnServerCopyIsNewer;
    void GoOnWithServers();
    /// The player says which one it is, by Choose.
    [[clang::no_destroy]] static inline constinit Event<const Json& /* the server's */> OnTwoSaves;
    void Choose(bool isServers);
    SavedProgress ProgressOf(const Json& save) const;
    /// An earlier save of the player, much further on than this one, which took its place here; null if there is none.
    Json FindLost() const;
    void GoOnWithLost(Json save);
    /// The game begins anew with that save. What this device has is kept as a file.
    void BeginAnewWith(const Json& copy);
    /// The same with an earlier save that the server has of the player, except for the `kept` members of its sections.
    /// It becomes the server's copy first, so that a game which ends meanwhile has one or the other. False where that
    /// can't begin now.
    bool RestoreVersion(const std::string& version, Json kept);
    /// The account that the save belongs to; absent while it belongs to this device alone.
    std::optional<SyncInfo> GetLocalSyncInfo() const;
    bool IsBusySaving = false;
    bool IsFailedSaving = false;

    /// When the game starts. Nothing is written before.
    Routine Load();
    /// No save from here on.
    void Close() { _loaded = false; }
    /// It belongs to a later version of the game, which may have added to it: nothing is written or sent.
    void LeaveToLaterVersion()
    {
        m_isOfLaterVersion = true;
        Close();
    }
    bool IsOfLaterVersion() const { return m_isOfLaterVersion; }

    bool Loaded() const { return _loaded; }
    bool IsEmpty() const { return _data.Count() == 0; }
    /// The save as it was last packed or loaded.
    const Json& Data() const { return _data; }

private:
    void Mark(eSave dirty, bool isForServer = false);
    /// Marked sections anew, all others as they were. False while the player isn't known yet.
    bool PackSave();
    void SaveNow();
    void SaveLocal();
    Json ReadLocal() const;
    static void KeepAside(const std::string& key, std::string text);
    Routine UnpackSave(Json data);

    void ListenToServer();
    void Upload();
    void EndSaving(bool hasFailed);
    void Send(const Json& save, const std::string& words, bool replacesOthers,
              const std::function<void(bool isThere)>& callback);
    /// What they hold; null where there is no save among them.
    void Read(const ServerSave::Fields& fields, const std::function<void(const Result<Json>& copy)>& callback);
    void Restore(const Result<Json>& version);
    void BeginRestored(bool isThere);
    void LookAtServers();
    void Compare(const Result<Json>& copy);
    void Decide(bool mayTake);
    SaveChoice ChooseBetween(const Json& servers) const;
    void TakeServers(const Json& copy);
    void KeepOurs();
    static Routine LoadSection(const Section& section, Json value, bool& isSound);

    std::vector<Section> m_sections;
    std::vector<std::string> m_changed; // keys that were packed anew
    Json _data = Json::Object();
    eSave m_dirty = eSave::NONE;
    eSave m_untold = eSave::NONE; // what nobody has heard of yet
    std::function<std::string()> m_summary;
    Connections m_listening;
    Json m_offered;                           // the server's, until the player has answered
    SaveChoice m_question = SaveChoice::Ours; // what the player is told or asked of it; Ours: nothing
    Json m_restored;                          // an earlier one, on its way; before it has come, what stays of this one
    SaveNews m_news;
    SyncInfo m_sent;                   // as the server was last to have it
    bool m_isChangedElsewhere = false; // by another device; until the two are compared, this one isn't sent
    static constexpr double never = -1e9;
    double m_failedAt = never; // to reach the server, in seconds since the start
    double m_lookedAt = never; // at the server's, without an answer yet
    int _saveCount = 0;        // changes since it was last written
    bool _loaded = false;
    bool m_isOfLaterVersion = false;
};

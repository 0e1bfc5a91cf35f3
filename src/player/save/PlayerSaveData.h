// The player's whole save. It consists of named sections, which their owners pack and load. Code that changes saved
// data marks its section; all marked sections are written together a moment later. The game manager owns it.
//
//     PlayerSaveData::MarkDirty(eSave::WALLET | eSave::MY_PLAYER);
//
// The save is in this device's preferences. Their file is written within a second after a change, and its previous copy
// is kept. So a crash loses the changes of the last second at most. For players with an account, the server has a copy
// for all of their devices; the copy with more progress replaces the other one.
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
#include <string_view>
#include <vector>

class PlayerSaveData : public Tracked
{
public:
    using eSave = ::eSave;

    /// One key of the save. Sections are packed and loaded in their order.
    struct Section
    {
        std::string key;
        eSave packedFor = eSave::NONE; // the section is packed if any of these is marked; NONE: always
        // further sections that are marked when this one is packed, since they must be packed with it
        eSave marks = eSave::NONE;
        // what happens if `pack` returns null: true: the section is deleted; false: it stays as it was saved
        bool isGoneWithNull = false;
        // For sections that always have the same fields: further ones belong to later versions of the game, and stay.
        // An object's members, or a text's parts with this sign between them, or with this one after each of them.
        bool hasMembers = false;
        std::string_view betweenFields, fieldEnd;
        // returns the section's data as a text or an object; null if the data doesn't exist at the moment
        std::function<Json()> pack;
        /// Replaces the current data by the saved value. Returns false if a part of the value was invalid: it is then
        /// kept as a file, and the section is loaded as it was before the last write.
        std::function<bool(const Json& value)> load;
        /// Replaces `load` for sections that take longer than a frame.
        std::function<Routine(Json value, bool& isSound)> loadSlowly;
        /// Reads from the section's text how far the player has come; most sections don't say anything about that.
        std::function<void(const std::string& packed, SavedProgress& progress)> tell;
        /// Reads from the section's text which version of the game wrote the save; only one section says that.
        std::function<std::string(const std::string& packed)> version;
        /// Whether an older version of the game has dropped this section from the save. `load` then gets null, and the
        /// player continues with the server's save if that still has the section.
        std::function<bool(const Json& save)> isLost;
    };

    /// `summary` returns what other players may read about this player.
    explicit PlayerSaveData(std::vector<Section> sections, std::function<std::string()> summary = {});

    /// Marks sections of the running game's save; does nothing without a game.
    static void MarkDirty(eSave dirty);
    /// Marks sections with data that changes many times a second. They are written with the next write, or before the
    /// game may end.
    static void MarkForLater(eSave changed);
    /// Runs `gain`, which gives the player something for waiting. Since this happens on each device, it doesn't make
    /// the save newer than the servers' copy.
    static void GainWithTime(const std::function<void()>& gain);
    /// Raised with all sections that were marked since the last frame. Screens that show the player's data listen to
    /// it.
    [[clang::no_destroy]] static inline constinit Event<eSave> OnChanged;
    /// Updates the player's public profile.
    static void RefreshProfile();
    [[clang::no_destroy]] static inline constinit Event<> OnProfileChanged;

    /// Marks sections. `bForcedLocal` writes the save on this device at once, `bForcedServer` also at the server.
    void SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer);
    /// Marks all sections. `bForcedLocal` writes them on this device at once and sends the save to the server, unless
    /// `bOnlyLocal` is set. `bForcedServer` sends it without the usual delay.
    void Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal);
    /// Writes the marked sections.
    void SaveMarkedSections();
    /// Called at the end of each frame: raises OnChanged, and writes what was marked. After the story's first season
    /// (number 0), several changes are collected for one write; the remote variable "LOCAL_SAVE_COUNTER" tells how
    /// many.
    void LateSaveStep(int season);

    // --- The server's copy

    /// Whether the server keeps a copy of the save for the player's other devices.
    bool HasServerCopy() const;
    /// Whether the server has this save or an older one: since the game's start, it has received the save, or its copy
    /// was found to be no newer. Only then does `m_sent` belong to an account.
    bool IsKnownToServer() const { return m_sent.IsOfAccount(); }
    /// Whether the player has played or won something since the last write.
    bool HasNews() const { return m_news.IsThere(); }
    /// Sends the save to the server. Unless `bForced` is true, this happens at most every few seconds, or when the
    /// player has made much progress.
    void SaveToServer(bool bForced);
    /// Sends unsent changes before the game ends, since another device continues from the server's copy.
    void SendUnsentChanges();
    /// Raised when the server has received the save.
    [[clang::no_destroy]] static inline constinit Event<> OnReceivedByServer;
    /// Fetches the server's copy of the save and compares it with this device's save: see TwoSaves. If another device
    /// has written that copy, this device sends nothing before the comparison.
    void GetServerSaveData(const std::string& tag = "gameData");
    /// Raised if the player continues with this device's save, also if the server has none.
    [[clang::no_destroy]] static inline constinit Event<> OnServerCopyIsOlder;
    /// Raised if the player must continue with the server's save, by calling ContinueWithServersSave. While the game
    /// starts, this happens automatically.
    [[clang::no_destroy]] static inline constinit Event<> OnServerCopyIsNewer;
    void ContinueWithServersSave();
    /// Raised if the player must choose between the saves, by calling Choose.
    [[clang::no_destroy]] static inline constinit Event<const Json& /* the server's */> OnTwoSaves;
    void OnSaveChosen(bool isServers);
    SavedProgress ProgressOf(const Json& save) const;
    /// Returns an earlier save of the player that had much more progress and was replaced by this one; null if there is
    /// none.
    Json FindLost() const;
    void ContinueWithLostSave(Json save);
    /// Restarts the game with this save. The current one is kept as a file.
    void RestartWith(const Json& copy);
    /// Restarts the game with an earlier save, which the server has kept. The members in `kept` replace those of the
    /// earlier save's sections. The result first becomes the server's current copy: if the game ends meanwhile, the
    /// player has either the present save or the earlier one. Returns false if that can't be started now.
    bool RestoreVersion(const std::string& version, Json kept);
    /// Returns the account to which the save belongs; absent if it belongs to no account.
    std::optional<SyncInfo> GetLocalSyncInfo() const;
    bool IsBusySaving = false;
    bool IsFailedSaving = false;

    /// Called first when the game starts: returns true if a later version of the game has written this device's save.
    /// Then nothing changes on the disk from now on.
    bool LeavesAllToLaterVersion();
    /// Loads the save when the game starts. Nothing is written before that.
    Routine Load();
    /// Stops saving from now on.
    void Close() { _loaded = false; }
    /// Whether the player must go on with a later version of the game, since that has written the save here or at the
    /// server. This version leaves both saves as they are.
    bool IsOfLaterVersion() const { return m_isOfLaterVersion; }

    bool Loaded() const { return _loaded; }
    bool IsEmpty() const { return _data.Count() == 0; }
    /// Returns the save as it was last packed or loaded.
    const Json& Data() const { return _data; }

private:
    /// Returns the keys of all sections that this device's save has, also of those that only other versions know.
    std::vector<std::string> KeysHere() const;
    bool IsKnown(const std::string& key) const;
    bool IsOfLaterVersion(const Json& save) const;
    bool IsWhole(const Json& save) const;
    void LeaveToLaterVersion();
    void Mark(eSave dirty, bool isForServer = false);
    /// Packs the marked sections; others stay as they were. Returns false if the player isn't known yet.
    bool PackSave();
    void SaveNow();
    void SaveLocal();
    Json ReadLocal() const;
    static void WriteSections(const Json& save, const std::vector<std::string>& keys);
    static void StoreDamagedText(const std::string& key, std::string text);
    Routine UnpackSave(Json data);

    void ListenToServer();
    void Upload();
    void EndSaving(bool hasFailed);
    void Send(const Json& save, const std::string& words, bool replacesOthers,
              const std::function<void(bool isThere)>& callback);
    /// Reads the save from the server's fields; null if they contain none.
    void Read(const ServerSave::Fields& fields, const std::function<void(const Result<Json>& copy)>& callback);
    void Restore(const Result<Json>& version);
    void RestartWithRestored(bool isThere);
    void CheckServersSave();
    void Compare(const Result<Json>& copy);
    void Decide(bool mayTake);
    SaveChoice CompareSaves(const Json& servers) const;
    void UseServersSave(const Json& copy);
    void ContinueWithOwnSave();
    void AddUnknownOf(const Json& servers);
    static Routine LoadSection(const Section& section, Json value, bool& isSound);

    std::vector<Section> m_sections;
    std::vector<std::string> m_changed; // keys of sections that have changed since the last write
    Json _data = Json::Object();
    eSave m_dirty = eSave::NONE;
    eSave m_untold = eSave::NONE; // sections that have changed since OnChanged was last raised
    std::function<std::string()> m_summary;
    Connections m_listening;
    Json m_offered; // the server's save, while the player decides about it
    // Theirs or Ask while the player is being asked about the two saves; Ours: there is no open question
    SaveChoice m_question = SaveChoice::Ours;
    // While the game fetches an earlier save: the parts of the current save that will replace the earlier one's. Then
    // the earlier save itself, until the server has received it.
    Json m_restored;
    SaveNews m_news;
    SyncInfo m_sent; // the save that was last sent to the server
    // another device has changed the server's copy; nothing is sent until the two are compared
    bool m_isChangedElsewhere = false;
    static constexpr double never = -1e9;
    double m_failedAt = never; // time of the last failure to reach the server, in seconds since the start
    double m_lookedAt = never; // time of the last unanswered request for the server's save
    int _saveCount = 0;        // number of changes since the last write
    bool _loaded = false;
    bool m_isOfLaterVersion = false;
};

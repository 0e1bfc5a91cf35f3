// The server's copy of the save. It is sent after the save was written on this device. It is fetched when the player
// logs in, or when another device has changed it. If it isn't clear which save to keep, the player is asked. Failures
// are only written to the log; no reports about them are sent to the developers.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ReplacedSaves.h"
#include "player/save/SectionKeys.h"
#include "player/save/ServerSave.h"
#include "player/save/TutorialProgressionData.h"
#include "player/save/TwoSaves.h"
#include "services/logging/GameLog.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using ServerSave::SERVER_SAVE_KEY;
static constexpr const char* RESTORE_TAG = "progressionSyncInbox";
// whether the game has just restarted with the server's save; static, since it must survive the restart
static bool hasJustTaken = false;
// Whether the player has agreed to continue with the server's save, and whether they have even chosen it. It is fetched
// once more then.
static bool hasAgreed = false, hasChosenServers = false;

void PlayerSaveData::ListenToServer()
{
    m_listening.Add(Backend::OnUserSaveDataModified, this, [this](bool isChanged, const auto&) {
        if (isChanged && _loaded) CheckServersSave();
    });
    m_listening.Add(Backend::OnGetUserSavedDataSuccessEvent, this,
                    [this](const auto& user, const Backend::TextMap& fields, const std::string& version, const auto&) {
                        const bool isPlayers = Backend::IsInitialized() && Backend::IsMatched(user->userName);
                        if (_loaded && isPlayers && version == "latest")
                            Read(fields, [this](const Result<Json>& copy) { Compare(copy); });
                    });
}

std::optional<SyncInfo> PlayerSaveData::GetLocalSyncInfo() const
{
    const SyncInfo info = SyncInfo::In(_data);
    return info.IsOfAccount() ? std::optional(info) : std::nullopt;
}

// --- Sending

/// Whether the server keeps a copy of the save. False until the player has finished an early lesson, since until then
/// there is too little to lose.
bool PlayerSaveData::HasServerCopy() const
{
    return TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) && GetLocalSyncInfo();
}

/// Sends the save to the server, but only now and then, unless the player has made much progress or `bForced` is set.
/// If another device may have changed the server's copy, the two are compared first.
void PlayerSaveData::SaveToServer(bool bForced)
{
    if (!_loaded || IsBusySaving || !Backend::IsInitialized() || !GameManager::IsInitializationComplete()) return;
    if (!HasServerCopy() || !Backend::IsNetworkAvailable()) return;
    const std::optional<SyncInfo> info = GetLocalSyncInfo();
    const double seconds = std::min(static_cast<double>(GameManager::TimeInSeconds()) - m_sent.timeStampSec,
                                    Time::RealSinceStart() - m_failedAt);
    const bool isMuchFurther = info->progression - m_sent.progression > 1.0;
    const bool isSoon = seconds < GameVariables::Instance().Calculation.save_data_refresh_time_sec;
    if (isSoon && !isMuchFurther && !bForced) return;
    if (m_isChangedElsewhere || m_sent.progression > info->progression) return CheckServersSave();
    m_sent = *info;
    IsBusySaving = true;
    IsFailedSaving = false;
    const auto look = [this](bool) { m_isChangedElsewhere ? EndSaving(false) : Upload(); };
    Backend::Instance()->CheckUserSaveDataChanged(
        ReplyTag(SERVER_SAVE_KEY).Either(Backend::OnUserSaveDataModified, Bind(this, look), Bind(this, [this] {
                                             EndSaving(true);
                                         })));
}

void PlayerSaveData::SendUnsentChanges()
{
    SaveMarkedSections();
    if (m_news.IsWaiting()) SaveToServer(true);
}

void PlayerSaveData::Upload()
{
    const SyncInfo sent = SyncInfo::In(_data);
    m_news.OnSending(sent);
    constexpr bool replacesOthers = false; // false: the server refuses this save if another device has just sent one
    Send(_data, SERVER_SAVE_KEY, replacesOthers, [this, sent](bool isThere) {
        if (isThere) m_news.OnSameSave(sent);
        if (isThere) OnReceivedByServer();
        EndSaving(!isThere);
    });
}

void PlayerSaveData::EndSaving(bool hasFailed)
{
    IsBusySaving = false;
    IsFailedSaving = hasFailed;
    if (!hasFailed) return;
    m_failedAt = Time::RealSinceStart();
    m_news.MarkUnsent();
}

void PlayerSaveData::Send(const Json& save, const std::string& words, bool replacesOthers,
                          const std::function<void(bool isThere)>& callback)
{
    const ReplyTag tag = ReplyTag(words).Either(Backend::OnUpdatePlayerSavedDataSuccessEvent,
                                                Bind(this, [callback](const auto&...) { callback(true); }),
                                                Bind(this, [callback] { callback(false); }));
    ThreadPool::Run(
        Ref<Component>(Backend::Instance()),
        [save, summary = m_summary ? m_summary() : ""] { return ServerSave::Pack(save, summary); },
        Bind(this, [this, tag, replacesOthers](const ServerSave::Fields& fields) {
            // Sends the save, unless another device may have sent its own while this one was packed. In that case, the
            // two are compared first.
            if (replacesOthers || !m_isChangedElsewhere)
                (void)Backend::Instance()->UpdatePlayerSavedData(fields, true, tag, replacesOthers);
        }));
}

// --- Fetching and comparing

void PlayerSaveData::GetServerSaveData(const std::string& tag)
{
    if (Backend::IsInitialized()) Backend::Instance()->GetUserSavedData(Backend::userName, std::nullopt, {}, tag);
}

void PlayerSaveData::Read(const ServerSave::Fields& fields,
                          const std::function<void(const Result<Json>& copy)>& callback)
{
    const auto text = fields.find(SERVER_SAVE_KEY);
    if (text == fields.end()) return callback(Json());
    ThreadPool::Run(
        Ref<Component>(Backend::Instance()), [fields] { return ServerSave::Unpack(fields); },
        Bind(this, [callback, text = text->second](const Result<Json>& copy) {
            // keeps the damaged text as a file, since the next save replaces it on the server
            if (!copy) StoreDamagedText(SERVER_SAVE_KEY, text);
            callback(copy);
        }));
}

void PlayerSaveData::UseServersSave(const Json& copy)
{
    m_news.OnSameSave(SyncInfo::In(copy));
    hasJustTaken = true;
    RestartWith(copy);
}

void PlayerSaveData::CheckServersSave()
{
    constexpr double longest = 10.0; // seconds after which an unanswered request is repeated
    m_isChangedElsewhere = true;
    if (!_loaded || GameManager::m_state == eGameState::GAME || m_question == SaveChoice::Ask) return;
    // the player may not know yet that the server's save is newer, because another notice was open
    if (m_question == SaveChoice::Theirs) return OnServerCopyIsNewer();
    if (Time::RealSinceStart() - m_lookedAt < longest || !Backend::IsNetworkAvailable()) return;
    m_lookedAt = Time::RealSinceStart();
    GetServerSaveData();
}

SaveChoice PlayerSaveData::CompareSaves(const Json& servers) const
{
    const QV_Player& player = *Backend::Instance()->player;
    TwoSaves saves{.ours = {GetLocalSyncInfo().value_or(SyncInfo()), ProgressOf(_data), IsWhole(_data)},
                   .theirs = {SyncInfo::In(servers), ProgressOf(servers), IsWhole(servers)},
                   .account = {.uniqueID = player.vx_id, .userName = player.userName},
                   .hasJustTaken = hasJustTaken};
    SaveNews::RecallSentSaves(saves);
    return saves.Choose();
}

/// Compares the server's save with this device's. During a fight, this is postponed until the fight is over.
void PlayerSaveData::Compare(const Result<Json>& copy)
{
    m_lookedAt = never;
    if (!_loaded || GameManager::m_state == eGameState::GAME) return;
    if (!copy) GameLog::Error("The server's copy of the save can't be read: " + copy.Error());
    const bool isThere = copy && !copy->IsNull();
    // if the player has agreed to the server's save already, the known one is better than none
    if (isThere || !hasAgreed) m_offered = copy ? *copy : Json();
    Decide(!GameManager::IsInitializationComplete());
}

void PlayerSaveData::Decide(bool mayTake)
{
    m_isChangedElsewhere = true; // keeps the game from sending a save until one of the two is chosen
    const bool isChosen = std::exchange(hasChosenServers, false);
    mayTake |= std::exchange(hasAgreed, false);
    m_question = isChosen ? SaveChoice::Theirs : CompareSaves(m_offered);
    if (m_question == SaveChoice::Ours) return ContinueWithOwnSave();
    if (IsOfLaterVersion(m_offered)) {
        SaveMarkedSections();
        return LeaveToLaterVersion();
    }
    if (m_question == SaveChoice::Ask) return OnTwoSaves(m_offered);
    mayTake ? UseServersSave(m_offered) : OnServerCopyIsNewer();
}

/// Continues with the server's save. The two saves are compared again, since the player may have won something after
/// the notice appeared. Another device may have sent a newer save since. If this one took the older one, the next start
/// would find the newer one, and ask the player again.
void PlayerSaveData::ContinueWithServersSave()
{
    // otherwise, the player has pressed the button twice, and the first press has already chosen the save
    if (!_loaded || (m_question != SaveChoice::Theirs && !hasChosenServers)) return;
    hasAgreed = true;
    if (!Backend::IsInitialized()) return Decide(true);
    const ReplyTag tag =
        ReplyTag("chosen save")
            .Either(
                Backend::OnGetUserSavedDataSuccessEvent, [](const auto&...) {}, Bind(this, [this] { Decide(true); }));
    Backend::Instance()->GetUserSavedData(Backend::userName, std::nullopt, {}, tag);
}

void PlayerSaveData::OnSaveChosen(bool isServers)
{
    if (!_loaded || m_question != SaveChoice::Ask) return;
    if (isServers) {
        hasChosenServers = true;
        return ContinueWithServersSave();
    }
    ReplacedSaves::StoreCopy(m_offered);
    m_news.OnServersSaveRefused(SyncInfo::In(m_offered));
    ContinueWithOwnSave();
}

/// Continues with this device's save. If the server's is newer, this one is sent at once.
void PlayerSaveData::ContinueWithOwnSave()
{
    const Json offered = std::exchange(m_offered, {});
    const SyncInfo theirs = SyncInfo::In(offered), ours = SyncInfo::In(_data);
    if (ours.IsMatched(theirs)) AddUnknownOf(offered);
    m_question = SaveChoice::Ours;
    m_isChangedElsewhere = hasJustTaken = false;
    m_sent = ours.IsOutdatedBy(theirs) ? SyncInfo{.uniqueID = ours.uniqueID, .userName = ours.userName} : theirs;
    ours.IsSameAs(theirs) ? m_news.OnSameSave(theirs) : m_news.MarkUnsent();
    OnServerCopyIsOlder();
}

/// Adds the sections of the server's save that only other versions of the game know, since this save replaces it there.
void PlayerSaveData::AddUnknownOf(const Json& servers)
{
    std::vector<std::string> added;
    for (const auto& [key, section] : servers.AllMembers()) {
        if (IsKnown(key) || _data.Has(key) || !SectionKeys::IsFree(key)) continue;
        _data.Set(key, section);
        added.push_back(key);
    }
    WriteSections(_data, added);
}

SavedProgress PlayerSaveData::ProgressOf(const Json& save) const
{
    SavedProgress progress;
    for (const Section& section : m_sections)
        if (section.tell && save[section.key].IsText()) section.tell(save[section.key].Text(), progress);
    return progress;
}

Json PlayerSaveData::FindLost() const
{
    return ReplacedSaves::FindBetter(_data, KeysHere(), [this](const Json& save) { return ProgressOf(save); });
}

void PlayerSaveData::ContinueWithLostSave(Json save)
{
    SyncInfo info = SyncInfo::In(_data);
    // gives the save the current time, so that it is the newest and no copy replaces it again
    info.timeStampSec = static_cast<double>(GameManager::TimeInSeconds());
    save.Set(SyncInfo::saveKey, info.Pack());
    RestartWith(save);
}

/// Replaces all sections in a single write, so that the player has a complete save even if the game ends meanwhile.
void PlayerSaveData::RestartWith(const Json& copy)
{
    if (IsOfLaterVersion(copy)) return LeaveToLaterVersion();
    if (!IsEmpty()) ReplacedSaves::StoreCopy();
    for (const std::string& key : KeysHere()) PlayerPrefsManager::DeleteKey(key);
    std::vector<std::string> keys = SectionKeys::Of(copy);
    std::erase_if(keys, [](const std::string& key) { return !SectionKeys::IsFree(key); });
    WriteSections(copy, keys);
    SectionKeys::StoreHere(keys);
    PlayerPrefsManager::Save();
    Close();
    GameManager::m_instance->StartOver();
}

// --- Restoring an earlier save

bool PlayerSaveData::RestoreVersion(const std::string& version, Json kept)
{
    const bool canAsk = Backend::IsInitialized() && Backend::IsNetworkAvailable();
    if (!_loaded || IsBusySaving || !canAsk || !GetLocalSyncInfo()) return false;
    IsBusySaving = true; // prevents other saves from being sent
    m_restored = std::move(kept);
    const auto take = [this](const auto&, const Backend::TextMap& fields, const std::string&) {
        Read(fields, [this](const Result<Json>& copy) { Restore(copy); });
    };
    const auto fail = [this] { Restore(Failure{"the server doesn't answer"}); };
    Backend::Instance()->GetUserSavedData(
        Backend::userName, std::nullopt, version,
        ReplyTag(RESTORE_TAG).Either(Backend::OnGetUserSavedDataSuccessEvent, Bind(this, take), Bind(this, fail)));
    return true;
}

void PlayerSaveData::Restore(const Result<Json>& version)
{
    SyncInfo its;
    std::optional<SyncInfo> info = GetLocalSyncInfo();
    if (!version || !info || !its.Load((*version)[SyncInfo::saveKey].Text()) || !its.IsOfAccount() ||
        IsOfLaterVersion(*version)) {
        GameLog::Error("An earlier save can't be restored: " +
                       (version ? "it is nobody's, or a later version's" : version.Error()));
        return RestartWithRestored(false);
    }
    const Json kept = std::exchange(m_restored, *version);
    for (const auto& [key, section] : kept.AllMembers()) {
        Json merged = m_restored[key].IsObject() ? m_restored[key] : Json::Object();
        for (const auto& [member, value] : section.AllMembers()) merged.Set(member, value);
        m_restored.Set(key, std::move(merged));
    }
    info->progression = its.progression;
    // gives the save the current time, so that it is the newest and all devices take it over
    info->timeStampSec = static_cast<double>(GameManager::TimeInSeconds());
    m_restored.Set(SyncInfo::saveKey, info->Pack());
    Send(m_restored, RESTORE_TAG, true, [this](bool isThere) { RestartWithRestored(isThere); });
}

void PlayerSaveData::RestartWithRestored(bool isThere)
{
    IsBusySaving = false;
    const Json restored = std::exchange(m_restored, {});
    if (isThere && _loaded) UseServersSave(restored);
}

// The save's copy at the server. It goes up after this device's has been written, and comes back when the player logs
// in or when another of his devices has played on.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ReplacedSaves.h"
#include "player/save/ServerSave.h"
#include "player/save/TutorialProgressionData.h"
#include "services/logging/GameLog.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using ServerSave::SERVER_SAVE_KEY;
static constexpr const char* RESTORE_TAG = "progressionSyncInbox";
static constexpr const char* CHANGED_ELSEWHERE = "SaveChangedElsewhere"; // kept, since the game may end before it looks

static bool IsChangedElsewhere() { return PlayerPrefsManager::GetBool(CHANGED_ELSEWHERE); }

void PlayerSaveData::ListenToServer()
{
    m_listening.Add(Backend::OnUserSaveDataModified, this, [this](bool isChanged, const auto&) {
        if (isChanged && _loaded) PlayerPrefsManager::SetBool(CHANGED_ELSEWHERE, true);
    });
    m_listening.Add(Backend::OnGetUserSavedDataSuccessEvent, this,
                    [this](const auto& user, const Backend::TextMap& fields, const std::string& version, const auto&) {
                        const bool isHis = Backend::IsInitialized() && Backend::IsMatched(user->userName);
                        if (_loaded && isHis && version == "latest")
                            Read(fields, [this](const Result<Json>& copy) { Compare(copy); });
                    });
}

std::optional<SyncInfo> PlayerSaveData::GetLocalSyncInfo() const
{
    const SyncInfo info = SyncInfo::In(_data);
    return info.IsOfAccount() ? std::optional(info) : std::nullopt;
}

// --- Up

/// Until that lesson there is nothing that another device would miss.
bool PlayerSaveData::HasServerCopy() const
{
    return TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) && GetLocalSyncInfo();
}

/// Another device may have been at it: then the player is asked first.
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
    // What is here has fallen behind, and he may have missed the notice.
    if (IsChangedElsewhere() || m_sent.progression > info->progression)
        return Backend::OnUserSaveDataModified(true, {});
    m_sent = *info;
    IsBusySaving = true;
    IsFailedSaving = false;
    const auto look = [this](bool) { IsChangedElsewhere() ? EndSaving(false) : Upload(); };
    Backend::Instance()->CheckUserSaveDataChanged(
        ReplyTag(SERVER_SAVE_KEY).Either(Backend::OnUserSaveDataModified, Bind(this, look), Bind(this, [this] {
                                             EndSaving(true);
                                         })));
}

void PlayerSaveData::Upload()
{
    m_news.Clear();
    constexpr bool replacesOthers = false; // two devices may have looked at once
    Send(_data, SERVER_SAVE_KEY, replacesOthers, [this, sent = SyncInfo::In(_data)](bool isThere) {
        if (isThere) m_news.Arrive(sent);
        EndSaving(!isThere);
    });
}

void PlayerSaveData::EndSaving(bool hasFailed)
{
    IsBusySaving = false;
    IsFailedSaving = hasFailed;
    if (!hasFailed) return;
    m_failedAt = Time::RealSinceStart();
    m_news.Wait();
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
        [tag, replacesOthers](const ServerSave::Fields& fields) {
            (void)Backend::Instance()->UpdatePlayerSavedData(fields, true, tag, replacesOthers);
        });
}

// --- Down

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
            if (!copy) KeepAside(SERVER_SAVE_KEY, text); // the next save takes its place there
            callback(copy);
        }));
}

void PlayerSaveData::TakeServers(const Json& copy)
{
    m_news.Arrive(SyncInfo::In(copy));
    BeginAnewWith(copy);
}

void PlayerSaveData::Compare(const Result<Json>& copy)
{
    if (!_loaded) return;
    const bool hasOtherPlayed = IsChangedElsewhere();
    PlayerPrefsManager::DeleteKey(CHANGED_ELSEWHERE);
    const SyncInfo theirs = copy ? SyncInfo::In(*copy) : SyncInfo();
    if (!copy) GameLog::Error("The server's copy of the save can't be read: " + copy.Error());
    const QV_Player& player = *QV_AsyncMultiplayer::Instance()->player;
    const SyncInfo account{.uniqueID = player.vx_id, .userName = player.userName};
    if (!account.IsMatched(theirs)) {
        m_news.Wait();
        return OnServerCopyIsOlder();
    }
    const std::optional<SyncInfo> ours = GetLocalSyncInfo();
    // While two devices play, whoever saved last isn't further on for that.
    const bool isOutdated = !ours || (hasOtherPlayed ? !m_news.IsMoreThan(*ours, theirs) : ours->IsOutdatedBy(theirs));
    static bool hasJustTaken = false; // whoever always has a newer one would never let him in
    const bool takesMuch = ProgressOf(*copy).IsMuchLessThan(ProgressOf(_data));
    if (isOutdated && (std::exchange(hasJustTaken, true) || takesMuch)) {
        m_offered = *copy;
        return OnTwoSaves(m_offered);
    }
    if (isOutdated) return TakeServers(*copy);
    hasJustTaken = false;
    m_sent = theirs;
    if (theirs.IsOutdatedBy(*ours)) m_news.Wait();
    OnServerCopyIsOlder();
}

void PlayerSaveData::Choose(bool isServers)
{
    const Json servers = std::exchange(m_offered, {});
    if (isServers) return TakeServers(servers);
    m_sent = {}; // this one takes the other's place there
    m_news.Wait();
    OnServerCopyIsOlder();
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
    std::vector<std::string> keys;
    for (const Section& section : m_sections) keys.push_back(section.key);
    return ReplacedSaves::FindBetter(_data, keys, [this](const Json& save) { return ProgressOf(save); });
}

void PlayerSaveData::GoOnWithLost(Json save)
{
    SyncInfo info = SyncInfo::In(_data);
    info.timeStampSec = static_cast<double>(GameManager::TimeInSeconds()); // so that no copy takes its place again
    save.Set(SyncInfo::saveKey, info.Pack());
    BeginAnewWith(save);
}

/// All in one write: a game that is ended here begins with the one save or with the other.
void PlayerSaveData::BeginAnewWith(const Json& copy)
{
    if (!IsEmpty()) ReplacedSaves::Keep();
    m_news.Clear();
    for (const Section& section : m_sections) {
        if (copy.Has(section.key))
            PlayerPrefsManager::SetString(section.key, copy[section.key].Write());
        else
            PlayerPrefsManager::DeleteKey(section.key);
    }
    PlayerPrefsManager::DeleteKey(CHANGED_ELSEWHERE);
    PlayerPrefsManager::Save();
    Close();
    GameManager::m_instance->StartOver();
}

// --- An earlier one

bool PlayerSaveData::RestoreVersion(const std::string& version, Json kept)
{
    const bool canAsk = Backend::IsInitialized() && Backend::IsNetworkAvailable();
    if (!_loaded || IsBusySaving || !canAsk || !GetLocalSyncInfo()) return false;
    IsBusySaving = true; // so that nothing else is sent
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
    if (!version || !info || !its.Load((*version)[SyncInfo::saveKey].Text()) || !its.IsOfAccount()) {
        GameLog::Error("An earlier save can't be restored: " + (version ? "it is nobody's" : version.Error()));
        return BeginRestored(false);
    }
    const Json kept = std::exchange(m_restored, *version);
    for (const auto& [key, section] : kept.AllMembers()) m_restored.Set(key, section);
    info->progression = its.progression;
    info->timeStampSec = static_cast<double>(GameManager::TimeInSeconds()); // so that every device takes it
    m_restored.Set(SyncInfo::saveKey, info->Pack());
    Send(m_restored, RESTORE_TAG, true, [this](bool isThere) { BeginRestored(isThere); });
}

void PlayerSaveData::BeginRestored(bool isThere)
{
    IsBusySaving = false;
    const Json restored = std::exchange(m_restored, {});
    if (isThere && _loaded) TakeServers(restored);
}

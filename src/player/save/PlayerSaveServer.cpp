// The save's copy at the server. It goes up after this device's has been written, and comes back when the player logs
// in or when another of his devices has played on.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/net/ThreadPool.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ServerSave.h"
#include "player/save/TutorialProgressionData.h"
#include "services/logging/GameLog.h"
#include "services/utilities/PlayerPrefsManager.h"

using ServerSave::SERVER_SAVE_KEY;
static constexpr const char *SERVER_SYNC_KEY = "syncInfo", *RESTORE_TAG = "progressionSyncInbox";

void PlayerSaveData::ListenToServer()
{
    using Backend = QV_AsyncMultiplayer;
    const auto end = [this](bool hasFailed) {
        return [this, hasFailed](const std::string& tag) {
            if (tag == RESTORE_TAG) {
                IsBusySaving = false;
                const Json restored = std::exchange(m_restored, {});
                if (!hasFailed && _loaded) BeginAnewWith(restored);
            }
            if (tag != SERVER_SAVE_KEY || !IsBusySaving) return;
            IsBusySaving = false;
            IsFailedSaving = hasFailed;
            m_waitsForServer |= hasFailed;
        };
    };
    const auto listen = [this](auto& event, auto handler) { m_listening.push_back(event.Connect(handler)); };
    listen(Backend::OnUpdatePlayerSavedDataSuccessEvent,
           [end = end(false)](const auto&, const auto&, const std::string& tag) { end(tag); });
    for (auto* failure : {&Backend::OnUpdatePlayerSavedDataFailureEvent, &Backend::OnGetUserSavedDataFailureEvent,
                          &Backend::OnServerErrorEvent, &Backend::OnNetworkFailureEvent})
        listen(*failure, [end = end(true)](int, const std::string&, const std::string& tag) { end(tag); });
    listen(Backend::OnUserSaveDataModified, [this, end = end(false)](bool isChanged, const std::string& tag) {
        m_isChangedElsewhere |= isChanged;
        if (tag == SERVER_SAVE_KEY && IsBusySaving) m_isChangedElsewhere ? end(tag) : Upload();
    });
    listen(
        Backend::OnGetUserSavedDataSuccessEvent,
        [this](const std::shared_ptr<const QV_User>& user, const Backend::TextMap& fields, const std::string&,
               const std::string& tag) { OnGetUserSavedData(user, ServerFields(fields.begin(), fields.end()), tag); });
}

std::optional<SyncInfo> PlayerSaveData::GetLocalSyncInfo() const
{
    SyncInfo info;
    (void)info.Load(_data[SERVER_SYNC_KEY].Text());
    return info.IsOfAccount() ? std::optional(info) : std::nullopt;
}

// --- Up

/// Another device may have been at it: then the player is asked first.
void PlayerSaveData::SaveToServer(bool bForced)
{
    if (!_loaded || IsBusySaving || !QV_AsyncMultiplayer::IsInitialized() || !GameManager::IsInitializationComplete())
        return;
    // Until then there is nothing that another device would miss.
    if (!TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    const std::optional<SyncInfo> info = GetLocalSyncInfo();
    if (!info || !QV_AsyncMultiplayer::IsNetworkAvailable()) return;
    const double seconds = static_cast<double>(GameManager::TimeInSeconds()) - m_sent.timeStampSec;
    const bool isMuchFurther = info->progression - m_sent.progression > 1.0;
    const bool isSoon = seconds < GameVariables::Instance().Calculation.save_data_refresh_time_sec;
    if (isSoon && !isMuchFurther && !bForced) return;
    // What is here has fallen behind, and he may have missed the notice.
    if (m_isChangedElsewhere || m_sent.progression > info->progression)
        return QV_AsyncMultiplayer::OnUserSaveDataModified(true, {});
    m_sent = *info;
    IsBusySaving = true;
    IsFailedSaving = false;
    QV_AsyncMultiplayer::Instance()->CheckUserSaveDataChanged(SERVER_SAVE_KEY);
}

void PlayerSaveData::Upload()
{
    m_waitsForServer = false;
    Send(_data, SERVER_SAVE_KEY);
}

void PlayerSaveData::Send(const Json& save, const std::string& tag)
{
    ThreadPool::Run(
        Ref<Component>(QV_AsyncMultiplayer::Instance()),
        [save, summary = m_summary ? m_summary() : ""] { return ServerSave::Pack(save, summary); },
        [tag](const ServerSave::Fields& fields) {
            QV_AsyncMultiplayer::TextMap ordered;
            for (const auto& [key, value] : fields) ordered[key] = value;
            const bool isSent = QV_AsyncMultiplayer::Instance()->UpdatePlayerSavedData(ordered, true, tag);
            if (PlayerSaveData* save = GameManager::Manager<PlayerSaveData>(); save && !isSent)
                save->IsBusySaving = false;
        });
}

// --- Down

void PlayerSaveData::GetServerSaveData(const std::string& tag)
{
    if (QV_AsyncMultiplayer::IsInitialized())
        QV_AsyncMultiplayer::Instance()->GetUserSavedData(QV_AsyncMultiplayer::userName, std::nullopt, {}, tag);
}

void PlayerSaveData::OnGetUserSavedData(const std::shared_ptr<const QV_User>& user, ServerFields fields,
                                        const std::string& tag)
{
    if (!_loaded || !QV_AsyncMultiplayer::IsInitialized() || !QV_AsyncMultiplayer::IsMatched(user->userName)) return;
    const bool isRestored = tag == RESTORE_TAG;
    if (!fields.contains(SERVER_SAVE_KEY))
        return isRestored ? Restore(Failure{"there is none"}) : Compare(Json::Object());
    ThreadPool::Run(
        Ref<Component>(QV_AsyncMultiplayer::Instance()), [fields] { return ServerSave::Unpack(fields); },
        [isRestored, text = fields.at(SERVER_SAVE_KEY)](const Result<Json>& copy) {
            if (PlayerSaveData* save = GameManager::Manager<PlayerSaveData>(); save && isRestored)
                return save->Restore(copy);
            if (!copy) KeepAside(SERVER_SAVE_KEY, text); // the next save takes its place there
            if (PlayerSaveData* save = GameManager::Manager<PlayerSaveData>()) save->Compare(copy);
        });
}

void PlayerSaveData::Compare(const Result<Json>& copy)
{
    if (!_loaded) return;
    const bool hasOtherPlayed = std::exchange(m_isChangedElsewhere, false);
    SyncInfo theirs;
    if (copy) (void)theirs.Load((*copy)[SERVER_SYNC_KEY].Text());
    if (!copy) GameLog::Error("The server's copy of the save can't be read: " + copy.Error());
    const QV_Player& player = *QV_AsyncMultiplayer::Instance()->player;
    const SyncInfo account{.uniqueID = player.vx_id, .userName = player.userName};
    if (!account.IsMatched(theirs)) return OnServerCopyIsOlder();
    const std::optional<SyncInfo> ours = GetLocalSyncInfo();
    // While two devices play, whoever saved last isn't further on for that.
    const bool isOutdated =
        !ours || (hasOtherPlayed ? theirs.progression >= ours->progression : ours->IsOutdatedBy(theirs));
    if (isOutdated) return BeginAnewWith(*copy);
    m_sent = theirs;
    OnServerCopyIsOlder();
}

/// What this device remembers of a player beside his save.
static constexpr const char* OF_THIS_PLAYER[] = {"ProductPurchaseCount", "gachaPityTimerCnt", "PLAYER_XP_LEVEL"};

/// All in one write: a game that is ended here begins with the one save or with the other.
void PlayerSaveData::BeginAnewWith(const Json& copy)
{
    if (!IsEmpty()) Preferences::SaveCopy(Text::Format("replaced/{0}.json", DateTime::UtcNow().UnixMilliseconds()));
    for (const Section& section : m_sections) {
        if (copy.Has(section.key))
            PlayerPrefsManager::SetString(section.key, copy[section.key].Write());
        else
            PlayerPrefsManager::DeleteKey(section.key);
    }
    if (copy.IsNull()) // he is somebody else from now on
        for (const char* key : OF_THIS_PLAYER) PlayerPrefsManager::DeleteKey(key);
    PlayerPrefsManager::Save();
    Close();
    GameManager::m_instance->StartOver();
}

// --- An earlier one

bool PlayerSaveData::RestoreVersion(const std::string& version, Json kept)
{
    const bool canAsk = QV_AsyncMultiplayer::IsInitialized() && QV_AsyncMultiplayer::IsNetworkAvailable();
    if (!_loaded || IsBusySaving || !canAsk || !GetLocalSyncInfo()) return false;
    IsBusySaving = true; // so that nothing else is sent
    m_restored = std::move(kept);
    QV_AsyncMultiplayer::Instance()->GetUserSavedData(QV_AsyncMultiplayer::userName, std::nullopt, version,
                                                      RESTORE_TAG);
    return true;
}

void PlayerSaveData::Restore(const Result<Json>& version)
{
    SyncInfo its;
    std::optional<SyncInfo> info = GetLocalSyncInfo();
    if (!version || !info || !its.Load((*version)[SERVER_SYNC_KEY].Text()) || !its.IsOfAccount()) {
        GameLog::Error("An earlier save can't be restored: " + (version ? "it is nobody's" : version.Error()));
        IsBusySaving = false;
        return;
    }
    const Json kept = std::exchange(m_restored, *version);
    for (const auto& [key, section] : kept.AllMembers()) m_restored.Set(key, section);
    info->progression = its.progression;
    info->timeStampSec = static_cast<double>(GameManager::TimeInSeconds()); // so that every device takes it
    m_restored.Set(SERVER_SYNC_KEY, info->Pack());
    Send(m_restored, RESTORE_TAG);
}

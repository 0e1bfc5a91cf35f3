// What the player has stored at the backend, above all his save. Several devices may write: each sends only what it
// changed, and notes in "qv_device_data" that it has saved.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/TagMarker.h"
#include "backend/chat/PrivateTalkStore.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"

using StorageEvents = Vantorix::Events::Storage;

static constexpr const char *latest = "latest", *saveKey = "gameData", *devicesKey = "qv_device_data";

/// Two devices may write within one second.
static std::string DevicesStamp(const VXAppState& state)
{
    const VXAppStateEntry* devices = state.Find(devicesKey);
    return devices ? devices->last_modified + devices->value : "";
}

void QV_AsyncMultiplayer::RegisterSaveHandlers()
{
    m_backend.Add(StorageEvents::OnStateRetrieved, this, &QV_AsyncMultiplayer::OnStateRetrievedEvent);
    m_backend.Add(StorageEvents::OnStateRetrievalFailed, this, [this](const VXException& exception, Text tag) {
        if (PrivateTalkStore::IsOwnAnswer(tag)) return;
        const bool isCheck = TagMarkers::UserSaveDataChanged.IsIn(tag);
        const std::string callers = ResetOnError(tag);
        OnFaliure(exception, callers);
        if (isCheck && exception.err_str == "E_STORAGE_NO_STATE") return OnUserSaveDataModified(false, callers);
        OnGetUserSavedDataFailureEvent(exception.err_code, exception.err_str, callers);
    });
    m_backend.Add(StorageEvents::OnStateUpdated, this,
                  [this](const std::shared_ptr<VXUser>& user, Text, const VXAppState& state, std::string tag) {
                      if (PrivateTalkStore::IsOwnAnswer(tag) || !IsMatched(*user)) return;
                      TagMarkers::SaveWritten.TakeFrom(tag);
                      IsSaveDataBusy = false;
                      if (const std::string stamp = DevicesStamp(state); !stamp.empty()) KeyDataLastModified = stamp;
                      OnSuccess(tag);
                      OnUpdatePlayerSavedDataSuccessEvent(QV_User::Create(*user), savedData, tag);
                  });
    m_backend.Add(StorageEvents::OnStateUpdateFailed, this, [this](const VXException& exception, Text tag) {
        if (PrivateTalkStore::IsOwnAnswer(tag)) return;
        const std::string callers = ResetOnError(tag);
        OnFaliure(exception, callers);
        OnUpdatePlayerSavedDataFailureEvent(exception.err_code, exception.err_str, callers);
    });
}

void QV_AsyncMultiplayer::GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys,
                                           Text version, Text tag)
{
    if (uName.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::FetchAppState(GetUser(uName), version.empty() ? latest : version, keys, tag);
}

void QV_AsyncMultiplayer::CheckUserSaveDataChanged(Text tag)
{
    GetUserSavedData(userName, std::vector<std::string>{devicesKey}, latest,
                     TagMarkers::UserSaveDataChanged.Before(tag));
}

bool QV_AsyncMultiplayer::HasMultipleDevices() { return IsInitialized() && Instance()->player->devicesData.size() > 1; }

bool QV_AsyncMultiplayer::UpdatePlayerSavedData(TextMap data, bool bForced, Text tag)
{
    if (!HasPlayer() || data.empty() || (IsSaveDataBusy && !bForced)) return false;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return false;
    if (data.contains(saveKey)) { // else nobody has played on, and what another device has saved still counts
        player->NoteDevice(DeviceID(), TimeInSeconds());
        data[devicesKey] = ToJson(player->devicesData).Write();
    }
    for (const auto& [key, value] : data) savedData[key] = value;
    IsSaveDataBusy = true;
    VXManager::UpdateAppState(currentPlayerUser, data, latest, TagMarkers::SaveWritten.Before(tag));
    return true;
}

void QV_AsyncMultiplayer::OnStateRetrievedEvent(const std::shared_ptr<VXUser>& user, Text version,
                                                const VXAppState& state, Text tag)
{
    if (PrivateTalkStore::IsOwnAnswer(tag)) return;
    const bool isPlayers = player && IsMatched(*user) && version == latest;
    if (TagMarkers::UserSaveDataChanged.IsIn(tag)) return OnDevicesRetrieved(state, tag);
    TextMap entries;
    for (const VXAppStateEntry& entry : state.entries) entries[entry.key] = entry.value;
    if (isPlayers) {
        for (const auto& [key, value] : entries) savedData[key] = value;
        if (const std::string stamp = DevicesStamp(state); !stamp.empty()) KeyDataLastModified = stamp;
        if (entries.find(devicesKey) != entries.end())
            player->devicesData = ParseRecord<QV_Player::Texts>(entries[devicesKey]).ValueOr({});
        player->NoteDevice(DeviceID(), TimeInSeconds());
        if (entries.contains(QV_ClansLeft::SaveKey)) player->clansLeftData.Load(entries[QV_ClansLeft::SaveKey]);
    }
    OnSuccess(tag);
    OnGetUserSavedDataSuccessEvent(QV_User::Create(*user), entries, version, tag);
}

/// The answer to the question whether another device has written.
void QV_AsyncMultiplayer::OnDevicesRetrieved(const VXAppState& state, Text sent)
{
    std::string tag = sent;
    TagMarkers::UserSaveDataChanged.TakeFrom(tag);
    bool hasChanged = false;
    if (const VXAppStateEntry* entry = state.Find(devicesKey); entry && player) {
        player->devicesData = ParseRecord<QV_Player::Texts>(entry->value).ValueOr({});
        const bool isLastOne = !player->devicesData.empty() && player->devicesData.begin()->first == DeviceID();
        hasChanged = DevicesStamp(state) != KeyDataLastModified && !isLastOne;
        player->NoteDevice(DeviceID(), TimeInSeconds());
        KeyDataLastModified = DevicesStamp(state);
    }
    OnSuccess(tag);
    OnUserSaveDataModified(hasChanged, tag);
}

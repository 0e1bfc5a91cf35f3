// The player's data at the backend, above all the save. Several devices may write: each sends only what it has changed,
// and notes in "qv_device_data" that it has written.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"

using StorageEvents = Vantorix::Events::Storage;

static constexpr const char *latest = "latest", *saveKey = "gameData", *devicesKey = "qv_device_data";

/// Returns a text that changes each time a device writes the player's data, even if two devices write within one
/// second.
static std::string DevicesStamp(const VXAppState& state)
{
    const VXAppStateEntry* devices = state.Find(devicesKey);
    return devices ? devices->last_modified + devices->value : "";
}

void QV_AsyncMultiplayer::GetUserSavedData(Text uName, const std::optional<std::vector<std::string>>& keys,
                                           Text version, Tag tag)
{
    if (uName.empty()) return;
    const auto take = [this, tag = tag](const std::shared_ptr<VXUser>& user, Text its, const VXAppState& state) {
        OnStateRetrievedEvent(user, its, state, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::FetchAppState(
            GetUser(uName), version.empty() ? latest : version, keys,
            tag.When(StorageEvents::OnStateRetrieved, Bind(this, take))
                .When(StorageEvents::OnStateRetrievalFailed, FailureHandler(OnGetUserSavedDataFailureEvent, tag)));
}

void QV_AsyncMultiplayer::CheckUserSaveDataChanged(Tag tag)
{
    if (userName.empty()) return;
    const auto take = [this, tag = tag](const std::shared_ptr<VXUser>&, Text, const VXAppState& state) {
        OnDevicesRetrieved(state, tag);
    };
    const auto fail = [this, tag = tag](const VXException& exception) {
        if (exception.err_str != "E_STORAGE_NO_STATE")
            return FailureHandler(OnGetUserSavedDataFailureEvent, tag)(exception);
        // no other device has written the save: the servers have lost it, since they were restored from a backup
        KeyDataLastModified.clear();
        OnFaliure(exception, tag);
        OnUserSaveDataModified(false, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXManager::FetchAppState(GetUser(userName), latest, std::vector<std::string>{devicesKey},
                                 tag.When(StorageEvents::OnStateRetrieved, Bind(this, take))
                                     .When(StorageEvents::OnStateRetrievalFailed, Bind(this, fail)));
}

bool QV_AsyncMultiplayer::HasMultipleDevices() { return IsInitialized() && Instance()->player->devicesData.size() > 1; }

bool QV_AsyncMultiplayer::UpdatePlayerSavedData(TextMap data, bool bForced, Tag tag, bool replacesOthers)
{
    if (!HasPlayer() || data.empty() || (IsSaveDataBusy && !bForced)) return false;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return false;
    if (data.contains(saveKey)) { // the save is stored together with the device that has written it, and the time
        player->RememberDevice(DeviceID(), TimeInSeconds());
        data[devicesKey] = ToJson(player->devicesData).Write();
    }
    for (const auto& [key, value] : data) savedData[key] = value;
    const auto take = [this, tag = tag](const std::shared_ptr<VXUser>& user, Text, const VXAppState& state) {
        if (!IsMatched(*user)) return;
        IsSaveDataBusy.End();
        if (const std::string stamp = DevicesStamp(state); !stamp.empty()) KeyDataLastModified = stamp;
        OnSuccess(tag);
        OnUpdatePlayerSavedDataSuccessEvent(QV_User::Create(*user), savedData, tag);
    };
    VXManager::UpdateAppState(
        currentPlayerUser, data, latest,
        IsSaveDataBusy.Begin(tag)
            .When(StorageEvents::OnStateUpdated, Bind(this, take))
            .When(StorageEvents::OnStateUpdateFailed, FailureHandler(OnUpdatePlayerSavedDataFailureEvent, tag)),
        {devicesKey, replacesOthers ? "" : KeyDataLastModified});
    return true;
}

void QV_AsyncMultiplayer::OnStateRetrievedEvent(const std::shared_ptr<VXUser>& user, Text version,
                                                const VXAppState& state, Tag tag)
{
    TextMap entries;
    for (const VXAppStateEntry& entry : state.entries) entries[entry.key] = entry.value;
    if (player && IsMatched(*user) && version == latest) {
        for (const auto& [key, value] : entries) savedData[key] = value;
        if (const std::string stamp = DevicesStamp(state); !stamp.empty()) KeyDataLastModified = stamp;
        if (entries.find(devicesKey) != entries.end())
            player->devicesData = ParseRecord<QV_Player::Texts>(entries[devicesKey]).ValueOr({});
        player->RememberDevice(DeviceID(), TimeInSeconds());
        if (entries.contains(QV_ClansLeft::SaveKey)) player->clansLeftData.Load(entries[QV_ClansLeft::SaveKey]);
    }
    OnSuccess(tag);
    OnGetUserSavedDataSuccessEvent(QV_User::Create(*user), entries, version, tag);
}

/// Called with the answer to the question whether another device has written the save.
void QV_AsyncMultiplayer::OnDevicesRetrieved(const VXAppState& state, Tag tag)
{
    bool hasChanged = false;
    if (const VXAppStateEntry* entry = state.Find(devicesKey); entry && player) {
        player->devicesData = ParseRecord<QV_Player::Texts>(entry->value).ValueOr({});
        // Perhaps this game has written the data itself, but never got the answer. The device's id doesn't prove it,
        // since another device may have a copy of this one's files.
        const bool isOurs = entry->value == savedData[devicesKey];
        hasChanged = DevicesStamp(state) != KeyDataLastModified && !isOurs;
        player->RememberDevice(DeviceID(), TimeInSeconds());
    }
    KeyDataLastModified = DevicesStamp(state);
    OnSuccess(tag);
    OnUserSaveDataModified(hasChanged, tag);
}

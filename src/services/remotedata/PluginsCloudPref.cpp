#include "services/remotedata/PluginsCloudPref.h"

#include "engine/data/KeptFiles.h"
#include "services/liveops/Inbox.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

constexpr const char* KEY_SYNC_TIME = "syncTime";
constexpr const char* KEY_LOCAL_SYNC_TIME = "qv_cloupd_pref_sync_time_local";

static PluginsCloudPref* s_instance = nullptr;

static std::string FilePath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/QVCloudPref.bin"; }

PluginsCloudPref::PluginsCloudPref()
{
    auto saved = KeptFiles::ReadRecord<PrefValues::Dictionary>(FilePath());
    if (!saved) Debug::Log("LoadSavedCloudPrefData()->>No Data found for Cloud Pref Data");
    m_data.all = std::move(saved).value_or(PrefValues::Dictionary());
    s_instance = this;
}

PluginsCloudPref::~PluginsCloudPref()
{
    if (s_instance == this) s_instance = nullptr;
}

void PluginsCloudPref::Save()
{
    SyncDataWithCloudPref(m_data.all);
    KeptFiles::Write(FilePath(), ToJson(m_data.all).Write());
}

std::string PluginsCloudPref::GetStringFromCloud(std::string_view key)
{
    if (s_instance && s_instance->m_data.Has(key)) return s_instance->m_data.GetString(key, "");
    Debug::Log("GetStringFromCloud()->>Cloud Data Pref is not initialized");
    return {};
}

void PluginsCloudPref::SetStringInCloud(std::string_view key, std::string value)
{
    if (s_instance && s_instance->m_data.Put(key, std::move(value))) s_instance->Save();
}

void PluginsCloudPref::DeleteKey(std::string_view key)
{
    if (s_instance && s_instance->m_data.Delete(key)) s_instance->Save();
}

void PluginsCloudPref::DeleteKeysContains(std::string_view text)
{
    if (s_instance && s_instance->m_data.DeleteAllIfContains(text) > 0) s_instance->Save();
}

void PluginsCloudPref::DeleteAll()
{
    if (s_instance) s_instance->m_data.all.clear();
    KeptFiles::Delete(FilePath());
    Debug::Log("Delete All Values from Cloud Pref data");
}

int64_t PluginsCloudPref::GetLocalSyncTimeFromPref()
{
    return Util::ConvertStringToLong(QVPlayerPref::GetString(KEY_LOCAL_SYNC_TIME, "0"), 0);
}
void PluginsCloudPref::UpdateLocalSyncTimeInPref(const std::string& syncTime)
{
    QVPlayerPref::SetString(KEY_LOCAL_SYNC_TIME, syncTime);
}

void PluginsCloudPref::MergerLocalAndCloudPrefData(const PrefValues::Dictionary& cloudData)
{
    if (std::exchange(m_isCloudDataReceived, true)) return;
    const PrefValues cloud{cloudData};
    int64_t cloudTime =
        cloud.Has(KEY_SYNC_TIME) ? Util::ConvertStringToLong(cloud.GetString(KEY_SYNC_TIME, ""), -1) : -1;
    PrefValues::Dictionary older = cloudData;
    if (GetLocalSyncTimeFromPref() < cloudTime) std::swap(m_data.all, older);
    m_data.all.merge(older); // adds only those of the older preferences whose keys don't exist yet
    ForgetExpiredRewards();
}

void PluginsCloudPref::ForgetExpiredRewards()
{
    size_t forgotten = 0;
    for (const int64_t reward : Inbox::ExpiredServerRewards()) {
        const std::string marks = std::to_string(reward) + "_is";
        forgotten += std::erase_if(m_data.all, [&](const auto& value) { return value.first.starts_with(marks); });
    }
    if (forgotten > 0) Save();
}

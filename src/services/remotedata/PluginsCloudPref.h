// Preferences that follow the player from device to device. Whoever can bring them to a cloud derives from this and
// registers itself; without one every key is empty and nothing is kept. Main thread only.
#pragma once

#include "services/utilities/PrefValues.h"

#include <string>
#include <string_view>

class PluginsCloudPref
{
public:
    virtual ~PluginsCloudPref();

    // Of the registered store.
    static std::string GetStringFromCloud(std::string_view key);
    static void SetStringInCloud(std::string_view key, std::string value);
    static void DeleteKey(std::string_view key);
    static void DeleteKeysContains(std::string_view text);
    /// On this device.
    static void DeleteAll();

    static int64_t GetLocalSyncTimeFromPref();
    static void UpdateLocalSyncTimeInPref(const std::string& syncTime);

    /// Takes over the cloud's copy, once in a run. Where both have a key, the side with the later time wins.
    void MergerLocalAndCloudPrefData(const PrefValues::Dictionary& cloudData);

protected:
    /// Reads what this device has, and registers itself.
    PluginsCloudPref();
    virtual void SyncDataWithCloudPref(const PrefValues::Dictionary& data) = 0;

private:
    void Save();
    /// What he has done with them, such as "7_isCollected".
    void ForgetExpiredRewards();

    PrefValues m_data;
    bool m_isCloudDataReceived = false;
};

// Preferences that follow the player to other devices. A class that can store them in a cloud derives from this one and
// registers itself; without one, all keys are empty, and nothing is stored. Main thread only.
#pragma once

#include "services/utilities/PrefValues.h"

#include <string>
#include <string_view>

class PluginsCloudPref
{
public:
    virtual ~PluginsCloudPref();

    // Returns a preference from the registered store; empty if there is none.
    static std::string GetStringFromCloud(std::string_view key);
    static void SetStringInCloud(std::string_view key, std::string value);
    static void DeleteKey(std::string_view key);
    static void DeleteKeysContains(std::string_view text); // At rest: a cloud that stores preferences
    /// Deletes the preferences on this device only.
    static void DeleteAll();

    static int64_t GetLocalSyncTimeFromPref();
    static void UpdateLocalSyncTimeInPref(const std::string& syncTime); // At rest: a cloud that stores preferences

    /// Merges the cloud's copy of the preferences with the one on this device, only once while the program runs. If
    /// both contain a key, the copy with the later time wins.
    void MergerLocalAndCloudPrefData(const PrefValues::Dictionary& cloudData);

protected:
    /// Reads the preferences on this device, and registers itself.
    PluginsCloudPref();
    virtual void SyncDataWithCloudPref(const PrefValues::Dictionary& data) = 0;

private:
    void Save();
    /// Deletes what was stored about expired rewards, such as "7_isCollected".
    void ForgetExpiredRewards();

    PrefValues m_data;
    bool m_isCloudDataReceived = false;
};

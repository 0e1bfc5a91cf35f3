// Preferences that follow the player to all devices, as a part of the save. The game manager owns them.
#pragma once

#include "engine/data/Json.h"
#include "services/remotedata/PluginsCloudPref.h"

class SavedCloudPref : public PluginsCloudPref
{
public:
    /// Returns the running game's preferences.
    static SavedCloudPref& Current();
    const Json& Pack() const { return m_data; }
    bool Load(const Json& saved);

private:
    void SyncDataWithCloudPref(const PrefValues::Dictionary& data) override;

    Json m_data = Json::Object();
};

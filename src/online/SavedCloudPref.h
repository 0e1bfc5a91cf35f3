// What the services keep for the player on all of his devices travels in his save. The game manager owns it.
#pragma once

#include "engine/data/Json.h"
#include "services/remotedata/PluginsCloudPref.h"

class SavedCloudPref : public PluginsCloudPref
{
public:
    /// Of the game that runs.
    static SavedCloudPref& Current();
    const Json& Pack() const { return m_data; }
    bool Load(const Json& saved);

private:
    void SyncDataWithCloudPref(const PrefValues::Dictionary& data) override;

    Json m_data = Json::Object();
};

/*
 * Makes an id on the first call, and saves it at once so that later runs of the game return the
 * same one.
 */
#include "localmp/transports/LocalMpInstallId.h"

#include "engine/data/Preferences.h"
#include "services/platform/Device.h"

std::string LocalMpInstallId::Value()
{
    constexpr const char* key = "LocalMp.InstallId";
    std::string id = Preferences::GetText(key);
    if (id.empty()) {
        id = Device::NewId().substr(0, 8);
        Preferences::SetText(key, id);
        Preferences::Save();
    }
    return id;
}

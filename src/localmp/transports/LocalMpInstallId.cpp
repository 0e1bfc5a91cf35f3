#include "localmp/transports/LocalMpInstallId.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "services/platform/Device.h"

#include <fmt/format.h>

std::string LocalMpInstallId::Value()
{
    static const std::string computer = Files::Read("/etc/machine-id").ValueOr({}); // some systems have none
    return On(computer);
}

std::string LocalMpInstallId::On(std::string_view computer)
{
    constexpr const char* key = "LocalMp.InstallId";
    std::string id = Preferences::GetText(key);
    if (id.empty()) {
        id = Device::NewId().substr(0, 8);
        Preferences::SetText(key, id);
        Preferences::Save();
    }
    return fmt::format("{:08x}", Fnv1a::Hash32(id.append(computer)));
}

// Only devices that speak the same version of the protocol may meet. What the game's versions are doesn't matter.
#pragma once

#include "engine/base/Result.h"

#include <string>

struct LocalMpVersionGate
{
    int LocalProtocolVersion;
    std::string LocalAppVersion;

    /// This game's.
    LocalMpVersionGate();
    LocalMpVersionGate(int protocolVersion, std::string appVersion);
    Result<void> TryValidate(int remoteProtocolVersion) const;
};

// Only devices with the same version of the protocol may connect. The versions of the game don't matter.
#pragma once

#include "engine/base/Result.h"

#include <string>

struct LocalMpVersionGate
{
    int LocalProtocolVersion;
    std::string LocalAppVersion;

    /// Creates a gate that compares other devices with this game's own versions.
    LocalMpVersionGate();
    LocalMpVersionGate(int protocolVersion, std::string appVersion);
    Result<void> TryValidate(int remoteProtocolVersion) const;
};

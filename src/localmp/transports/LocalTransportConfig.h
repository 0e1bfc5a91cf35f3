// What a host is called and where it can be reached: what it uses itself, and tells others.
#pragma once

#include "localmp/protocol/LocalMpNetConstants.h"
#include "localmp/transports/LocalTransportKind.h"

#include <string>

struct LocalTransportConfig
{
    uint16_t ConnectPort = LocalMpNetConstants::DefaultConnectPort;
    uint16_t DiscoveryPort = LocalMpNetConstants::DefaultDiscoveryPort;
    std::string DeviceName;
    std::string SessionId;
    int ProtocolVersion = LocalMpNetConstants::ProtocolVersion;
    std::string AppVersion;
    LocalOsFamily OsFamily = LocalOsFamily::Unknown;
    LocalTransportKind TransportKind = LocalTransportKind::Wifi;
    std::string ProfileIcon; // a LocalMpProfileIcon

    /// This device's, with a new session id.
    static LocalTransportConfig CreateDefault();
};

// The name of a host, and where it can be reached. The host uses these values itself, and announces them.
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
    std::string ProfileIcon; // the player's picture, as text by LocalMpProfileIcon

    /// The config of this device, with a new session id.
    static LocalTransportConfig CreateDefault();
};

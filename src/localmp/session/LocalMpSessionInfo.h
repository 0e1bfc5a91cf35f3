// Who plays with whom, and how the session stands in words.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <string>

struct LocalMpSessionInfo
{
    std::string SessionId;
    std::string LocalDeviceName; // the player's name where he has one
    std::string PeerDeviceName;
    std::string LocalAccountDisplayName;
    std::string PeerAccountDisplayName;
    LocalTransportKind TransportKind = LocalTransportKind::Wifi;
    std::string AppVersion;
    int ProtocolVersion = 0;
    std::string PeerAppVersion; // these two while they keep the two apart
    int PeerProtocolVersion = 0;
    bool IsHost = false;
    uint16_t HostConnectPort = 0;
    std::string StatusMessage; // the lobby's line
    std::string PeerEndReason; // why the other one ended it, as a word
    bool LocalEndedMatch = false;
    bool LocalEndedOnLostLink = false;
    std::string LocalEndReason;

    /// The other player, as dialogs call him.
    std::string OpponentName() const;
};

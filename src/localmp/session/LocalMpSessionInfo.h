// Who plays with whom, and the state of the session as text.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <string>

struct LocalMpSessionInfo
{
    std::string SessionId;
    std::string LocalDeviceName; // the player's name; without one, the name of the device
    std::string PeerDeviceName;
    std::string LocalAccountDisplayName;
    std::string PeerAccountDisplayName;
    LocalTransportKind TransportKind = LocalTransportKind::Wifi;
    std::string AppVersion;
    int ProtocolVersion = 0;
    // the other device's version of the game; this member and the next one are only set while different versions
    // prevent a match
    std::string PeerAppVersion;
    int PeerProtocolVersion = 0;
    bool IsHost = false;
    uint16_t HostConnectPort = 0;
    std::string StatusMessage; // the text that the lobby shows
    std::string PeerEndReason; // why the other player ended the session, as a code word
    bool LocalEndedMatch = false;
    bool LocalEndedOnLostLink = false;
    std::string LocalEndReason;

    /// The other player's name, as dialogs show it.
    std::string OpponentName() const;
};

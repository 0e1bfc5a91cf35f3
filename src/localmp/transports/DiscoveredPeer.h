// Others in reach: a host that was found or has gone, and a joiner who asks to be let in.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <string>
#include <vector>

struct DiscoveredPeer
{
    std::string DeviceName;
    std::string SessionId; // by which it is known and withdrawn
    int ProtocolVersion = 0;
    std::string AppVersion;
    LocalOsFamily OsFamily = LocalOsFamily::Unknown;
    LocalTransportKind TransportKind = LocalTransportKind::Wifi;
    bool IsHost = false;
    std::string HostAddress; // to join; each kind of transport has its own
    uint16_t HostPort = 0;
    double LastSeenRealtime = 0.0; // in seconds since the start
    std::string InstallId;
    bool CarriesPeerVersion = false; // it told its versions; the others count as compatible
    std::string ProfileIcon;
    std::vector<std::string> OtherAddresses; // where the same host was heard later, for example in a second network

    std::string DisplayLabel() const { return DeviceName.empty() ? "(unnamed device)" : DeviceName; }
};

/// What a host says when nobody can join it any more.
struct HostWithdrawal
{
    std::string SessionId;
    std::string HostAddress;  // from where it says so
    bool HasOpponent = false; // that is why; otherwise it has stopped
};

struct LocalJoinRequest
{
    std::string Id; // the transport's own
    std::string DisplayName;
    std::string ProfileIcon;
    LocalOsFamily OsFamily = LocalOsFamily::Unknown;
};

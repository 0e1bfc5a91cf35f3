// Devices in reach: a host that was found or has disappeared, and a joiner who asks to be admitted.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <string>
#include <vector>

struct DiscoveredPeer
{
    std::string DeviceName;
    std::string SessionId; // identifies the host in its announcements and its withdrawal
    int ProtocolVersion = 0;
    std::string AppVersion;
    LocalOsFamily OsFamily = LocalOsFamily::Unknown;
    LocalTransportKind TransportKind = LocalTransportKind::Wifi;
    bool IsHost = false;
    std::string HostAddress; // the address to join; its form depends on the transport
    uint16_t HostPort = 0;
    double LastSeenRealtime = 0.0; // when the host was last heard, in seconds since the program's start
    std::string InstallId;
    // whether the host has told its versions; a host that sends none counts as compatible
    bool CarriesPeerVersion = false;
    std::string ProfileIcon;
    // further addresses at which the host was heard, for example in a second network
    std::vector<std::string> OtherAddresses;

    std::string DisplayLabel() const { return DeviceName.empty() ? "(unnamed device)" : DeviceName; }
};

/// A host's message that it can't be joined any more.
struct HostWithdrawal
{
    std::string SessionId;
    std::string HostAddress;  // the address from which the message came
    bool HasOpponent = false; // true: the host has found an opponent; false: it has stopped hosting
};

struct LocalJoinRequest
{
    std::string Id; // number of the joiner, assigned by the transport
    std::string DisplayName;
    std::string ProfileIcon;
    LocalOsFamily OsFamily = LocalOsFamily::Unknown;
};

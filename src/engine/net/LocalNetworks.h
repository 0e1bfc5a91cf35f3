// The networks that this machine is in, for whoever looks for others nearby.
#pragma once

#include <string>
#include <vector>

/// IPv4, all in digits.
struct LocalNetwork
{
    std::string name; // of the interface, such as "wlan0"
    std::string address;
    std::string mask;
    std::string broadcast; // reaches everybody there; empty where there is no such address
    bool isLoopback = false;
};

/// The networks that are up.
std::vector<LocalNetwork> LocalNetworks();
/// Whether this machine is in a network where it has an IPv6 address that others may know.
bool HasIpv6Network();

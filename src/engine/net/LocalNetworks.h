// The networks to which this machine belongs, for finding others nearby.
#pragma once

#include <string>
#include <vector>

/// An IPv4 network, with all addresses in digits.
struct LocalNetwork
{
    std::string name; // the interface's name, such as "wlan0"
    std::string address;
    std::string mask;
    std::string broadcast; // the address that reaches all machines of the network; empty if there is none
    bool isLoopback = false;
};

/// The networks to which this machine is connected now.
std::vector<LocalNetwork> LocalNetworks();
/// Whether this machine has an IPv6 address that is valid beyond its own cable or wireless network.
bool HasIpv6Network();

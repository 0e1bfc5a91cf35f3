#include "engine/net/LocalNetworks.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <netinet/in.h>

static std::string Digits(const sockaddr* address)
{
    char text[INET_ADDRSTRLEN] = "";
    if (address && address->sa_family == AF_INET)
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(address)->sin_addr, text, sizeof text);
    return text;
}

std::vector<LocalNetwork> LocalNetworks()
{
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return {};
    std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> all(first, freeifaddrs);
    std::vector<LocalNetwork> found;
    for (const ifaddrs* at = first; at; at = at->ifa_next) {
        bool isUp = at->ifa_flags & IFF_UP, hasBroadcast = at->ifa_flags & IFF_BROADCAST;
        if (!isUp || !at->ifa_addr || at->ifa_addr->sa_family != AF_INET) continue;
        found.push_back({at->ifa_name, Digits(at->ifa_addr), Digits(at->ifa_netmask),
                         hasBroadcast ? Digits(at->ifa_broadaddr) : "", (at->ifa_flags & IFF_LOOPBACK) != 0});
    }
    return found;
}

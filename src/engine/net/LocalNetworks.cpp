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

static std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> AllAddresses()
{
    ifaddrs* first = nullptr;
    return {getifaddrs(&first) == 0 ? first : nullptr, freeifaddrs};
}

static bool IsUp(const ifaddrs& own, int family)
{
    return own.ifa_flags & IFF_UP && own.ifa_addr && own.ifa_addr->sa_family == family;
}

std::vector<LocalNetwork> LocalNetworks()
{
    std::vector<LocalNetwork> found;
    const auto all = AllAddresses();
    for (const ifaddrs* at = all.get(); at; at = at->ifa_next) {
        if (!IsUp(*at, AF_INET)) continue;
        const bool hasBroadcast = at->ifa_flags & IFF_BROADCAST;
        found.push_back({at->ifa_name, Digits(at->ifa_addr), Digits(at->ifa_netmask),
                         hasBroadcast ? Digits(at->ifa_broadaddr) : "", (at->ifa_flags & IFF_LOOPBACK) != 0});
    }
    return found;
}

bool HasIpv6Network()
{
    const auto all = AllAddresses();
    for (const ifaddrs* at = all.get(); at; at = at->ifa_next) {
        if (!IsUp(*at, AF_INET6) || at->ifa_flags & IFF_LOOPBACK) continue;
        // A link-local address doesn't count: each interface gives itself one, also without a network.
        if (!IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(at->ifa_addr)->sin6_addr)) return true;
    }
    return false;
}

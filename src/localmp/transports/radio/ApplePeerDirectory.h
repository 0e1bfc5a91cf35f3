// How a host announces itself to devices nearby, and which hosts a joiner has seen. A host has two services, one for
// each connection of the link. It is complete once both have been seen and its record has been read.
#pragma once

#include "localmp/transports/DiscoveredPeer.h"
#include "localmp/transports/LocalTransportConfig.h"

#include <map>
#include <optional>
#include <string_view>

namespace ApplePeerServiceIdentity {

/// Composes the name of the services from the device's name and the installation's id.
std::string Compose(std::string_view deviceName, std::string_view installId);
/// Writes the host's record as text: "p=29", "v=1.0" and so on, separated by tabs.
std::string BuildTxt(const LocalTransportConfig& config);
/// Reads a host's record; absent if the text contains no session.
std::optional<DiscoveredPeer> TryParseTxt(std::string_view text);

}

class ApplePeerDirectory
{
public:
    enum class Service : int
    {
        Control,
        Fight
    };
    /// Notes a service that was found. Returns its host if both of the host's services and its record are known now.
    std::optional<DiscoveredPeer> Upsert(Service service, const std::string& instanceName, std::string_view txt);
    /// Called when a service has disappeared. Returns whether its host was complete before.
    bool Remove(Service service, const std::string& instanceName);
    void Clear() { m_entries.clear(); }

private:
    struct Entry
    {
        bool hasControl = false, hasFight = false;
        std::optional<DiscoveredPeer> host;
        bool IsComplete() const { return hasControl && hasFight && host; }
    };
    std::map<std::string, Entry> m_entries;
};

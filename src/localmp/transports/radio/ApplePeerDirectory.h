// How a host names itself among devices nearby, and whom a joiner has seen there. A host has two services, one for each
// way of the link, and counts once both have been seen and its record was read.
#pragma once

#include "localmp/transports/DiscoveredPeer.h"
#include "localmp/transports/LocalTransportConfig.h"

#include <map>
#include <optional>
#include <string_view>

namespace ApplePeerServiceIdentity {

/// The services' name: the device's, and the installation's id.
std::string Compose(std::string_view deviceName, std::string_view installId);
/// "p=29", "v=1.0" and so on, with tabs between them.
std::string BuildTxt(const LocalTransportConfig& config);
/// Absent without a session.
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
    /// The host, once he is complete.
    std::optional<DiscoveredPeer> Upsert(Service service, const std::string& instanceName, std::string_view txt);
    /// Whether he was complete before.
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

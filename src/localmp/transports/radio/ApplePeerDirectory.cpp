/*
 * Turns a host's settings into a text record and back, and gathers what a joiner has seen of each
 * host. Upsert reads the record through TryParseTxt and merges it into the entry for the instance
 * name, while Remove takes away one service at a time. BuildTxt and TryParseTxt must agree on the
 * one-letter keys.
 */
#include "localmp/transports/radio/ApplePeerDirectory.h"

#include "engine/data/Text.h"
#include "localmp/protocol/PeerNames.h"

constexpr size_t MaxNameBytes = 40;

std::string ApplePeerServiceIdentity::Compose(std::string_view deviceName, std::string_view installId)
{
    // Only the device's name is shortened, so the id is kept whole; trimming removes the leading
    // space if that name is empty.
    return Text::Trim(PeerNames::CutTo(MaxNameBytes, deviceName) + " " + std::string(installId));
}

std::string ApplePeerServiceIdentity::BuildTxt(const LocalTransportConfig& config)
{
    std::string text;
    auto add = [&](const char* key, std::string value) {
        // A tab inside a value would split the pair when the record is read, so "A\tB" is written
        // as "A B".
        for (char& c : value)
            if (c == '\t' || c == '\n' || c == '\r') c = ' ';
        text += (text.empty() ? "" : "\t") + std::string(key) + "=" + value;
    };
    add("p", std::to_string(config.ProtocolVersion));
    add("v", config.AppVersion);
    add("s", config.SessionId);
    add("o", std::to_string(static_cast<int>(config.OsFamily)));
    add("n", config.DeviceName);
    add("k", std::to_string(static_cast<int>(LocalTransportKind::ApplePeer)));
    if (!config.ProfileIcon.empty()) add("i", config.ProfileIcon);
    return text;
}

std::optional<DiscoveredPeer> ApplePeerServiceIdentity::TryParseTxt(std::string_view text)
{
    DiscoveredPeer host{.OsFamily = LocalOsFamily::Ios};
    std::optional<int> version;
    for (const std::string& pair : Text::Split(text, "\t")) {
        size_t equals = pair.find('=');
        // Only keys of one letter count: "p=29" has its sign at index 1, so the value starts at 2.
        if (equals != 1) continue;
        std::string value = pair.substr(2);
        switch (pair[0]) {
        case 'p':
            version = Text::ToInt(value);
            break;
        case 'v':
            host.AppVersion = value;
            break;
        case 's':
            host.SessionId = value;
            break;
        case 'n':
            host.DeviceName = value;
            break;
        case 'i':
            host.ProfileIcon = value;
            break;
        default:
            // other values aren't needed, such as the host's operating system, which follows from the kind of link
            break;
        }
    }
    host.ProtocolVersion = version.value_or(0);
    host.CarriesPeerVersion = version && !host.AppVersion.empty();
    return host.SessionId.empty() ? std::nullopt : std::optional(host);
}

std::optional<DiscoveredPeer> ApplePeerDirectory::Upsert(Service service, const std::string& instanceName,
                                                         std::string_view txt)
{
    if (instanceName.empty()) return std::nullopt;
    Entry& entry = m_entries[instanceName];
    (service == Service::Control ? entry.hasControl : entry.hasFight) = true;
    // A text without a session leaves the earlier record in place, so a service found without one
    // can't erase what the other brought.
    if (std::optional<DiscoveredPeer> host = ApplePeerServiceIdentity::TryParseTxt(txt)) {
        entry.host = host;
        entry.host->HostAddress = instanceName;
        if (host->DeviceName.empty()) entry.host->DeviceName = instanceName;
    }
    return entry.IsComplete() ? entry.host : std::nullopt;
}

bool ApplePeerDirectory::Remove(Service service, const std::string& instanceName)
{
    auto known = m_entries.find(instanceName);
    if (known == m_entries.end()) return false;
    Entry& entry = known->second;
    // Read before the flag changes, so only the first of a host's two losses returns true.
    bool wasComplete = entry.IsComplete();
    (service == Service::Control ? entry.hasControl : entry.hasFight) = false;
    if (!entry.hasControl && !entry.hasFight) m_entries.erase(known);
    return wasComplete;
}

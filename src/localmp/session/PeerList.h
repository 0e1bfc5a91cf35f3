// The hosts that this device has found. A host that falls silent is removed. If a host is heard from several addresses,
// it is joined at the one from which it was heard first: a later address may belong to another device that claims to be
// this host.
#pragma once

#include "engine/base/Event.h"
#include "localmp/transports/DiscoveredPeer.h"

#include <functional>
#include <string>
#include <vector>

class PeerList
{
public:
    /// All hosts, one entry each, with all their addresses.
    const std::vector<DiscoveredPeer>& All() const { return m_hosts; }
    /// The host that runs as another copy of the game on this device; null until it has been found.
    const DiscoveredPeer* FindLocalHost() const;
    /// Raised with the host that was added, changed or removed; null when all were removed.
    Event<const DiscoveredPeer*> OnChanged;

    void Clear();
    void Add(const DiscoveredPeer& found);
    /// Removes a host that says it has gone. Only entries with the address that has sent the message are removed.
    void Withdraw(const HostWithdrawal& host);
    /// Whether the host that disappeared last has found another opponent.
    bool HasLastFoundOpponent() const { return m_hasLastFoundOpponent; }
    void DropSilent();

private:
    void Remove(const std::function<bool(const DiscoveredPeer&)>& isGone, bool hasOpponent = false);
    void UpdateHosts(const DiscoveredPeer* changed);

    std::vector<DiscoveredPeer> m_heard; // one entry for each address of each host, the oldest first
    std::vector<DiscoveredPeer> m_hosts;
    bool m_hasLastFoundOpponent = false;
};

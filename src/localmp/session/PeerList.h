// The hosts that this device has found. One that falls silent isn't there any more. A host may be heard from several
// addresses. Anybody may say anything in a network, so the address where a host was heard first stays the first one as
// long as the host is heard there.
#pragma once

#include "engine/base/Event.h"
#include "localmp/transports/DiscoveredPeer.h"

#include <functional>
#include <string>
#include <vector>

class PeerList
{
public:
    /// Each host once, with all its addresses.
    const std::vector<DiscoveredPeer>& All() const { return m_hosts; }
    /// The other copy of the game on this device: null until it has been found.
    const DiscoveredPeer* FindLocalHost() const;
    Event<const DiscoveredPeer*> OnChanged; // the one that came, changed or went; null when all went

    void Clear();
    void Add(const DiscoveredPeer& found);
    /// A host takes back only what was heard from the same address.
    void Withdraw(const HostWithdrawal& host);
    /// Whether the host that has gone last plays with somebody else now.
    bool HasLastFoundOpponent() const { return m_hasLastFoundOpponent; }
    void DropSilent();

private:
    void Remove(const std::function<bool(const DiscoveredPeer&)>& isGone, bool hasOpponent = false);
    void Tell(const DiscoveredPeer* changed);

    std::vector<DiscoveredPeer> m_heard; // one for each address of each host, the oldest first
    std::vector<DiscoveredPeer> m_hosts;
    bool m_hasLastFoundOpponent = false;
};

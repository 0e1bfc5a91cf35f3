// The hosts that this device has found. Whoever falls silent isn't there any more. Anybody may say anything in a
// network: a host keeps his address as long as he is heard there.
#pragma once

#include "engine/base/Event.h"
#include "localmp/transports/DiscoveredPeer.h"

#include <functional>
#include <string>
#include <vector>

class PeerList
{
public:
    const std::vector<DiscoveredPeer>& All() const { return m_peers; }
    /// The other copy of the game on this device: null until it has been found.
    const DiscoveredPeer* FindLocalHost() const;
    Event<const DiscoveredPeer*> OnChanged; // the one that came, changed or went; null when all went

    void Clear();
    void Add(const DiscoveredPeer& found);
    /// Only he himself can, from where he is.
    void Withdraw(const std::string& sessionId, const std::string& address);
    void DropSilent();

private:
    void Remove(const std::function<bool(const DiscoveredPeer&)>& isGone);

    std::vector<DiscoveredPeer> m_peers;
};

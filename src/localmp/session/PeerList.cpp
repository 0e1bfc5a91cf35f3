#include "localmp/session/PeerList.h"

#include "engine/net/LocalNetworks.h"
#include "engine/scene/Time.h"
#include "localmp/protocol/LocalMpNetConstants.h"
#include "localmp/protocol/PeerNames.h"

#include <algorithm>

constexpr size_t MostPeers = 32;

const DiscoveredPeer* PeerList::FindLocalHost() const
{
    const std::vector<LocalNetwork> networks = LocalNetworks();
    const auto found = std::ranges::find_if(m_peers, [&](const DiscoveredPeer& peer) {
        return std::ranges::find(networks, peer.HostAddress, &LocalNetwork::address) != networks.end();
    });
    return found == m_peers.end() ? nullptr : &*found;
}

void PeerList::Clear()
{
    m_peers.clear();
    OnChanged(nullptr);
}

void PeerList::Add(const DiscoveredPeer& found)
{
    DiscoveredPeer peer = found;
    peer.DeviceName = PeerNames::Clean(found.DeviceName);
    if (peer.SessionId.empty()) return;
    if (!peer.InstallId.empty()) // a host who began anew
        Remove([&](const DiscoveredPeer& other) {
            return other.InstallId == peer.InstallId && other.HostAddress == peer.HostAddress &&
                   other.SessionId != peer.SessionId;
        });
    const auto known = std::ranges::find(m_peers, peer.SessionId, &DiscoveredPeer::SessionId);
    if (known != m_peers.end() && known->HostAddress != peer.HostAddress) return; // while he is heard, he stays there
    if (known != m_peers.end())
        *known = peer;
    else if (m_peers.size() < MostPeers)
        m_peers.push_back(peer);
    else
        return;
    OnChanged(&peer);
}

void PeerList::Withdraw(const std::string& sessionId, const std::string& address)
{
    Remove([id = sessionId, from = address](const DiscoveredPeer& peer) {
        return peer.SessionId == id && peer.HostAddress == from;
    });
}

void PeerList::DropSilent()
{
    const double oldest = Time::RealSinceStart() - LocalMpNetConstants::DiscoveryPeerTimeoutSeconds;
    Remove([&](const DiscoveredPeer& peer) { return peer.LastSeenRealtime < oldest; });
}

void PeerList::Remove(const std::function<bool(const DiscoveredPeer&)>& isGone)
{
    std::vector<DiscoveredPeer> gone;
    std::ranges::copy_if(m_peers, std::back_inserter(gone), isGone);
    std::erase_if(m_peers, isGone);
    for (const DiscoveredPeer& peer : gone) OnChanged(&peer);
}

/*
 * Keeps two lists in step: m_heard has one entry for each pair of session and address, and m_hosts
 * joins these into one entry for each session. Add and Remove change m_heard, then UpdateHosts
 * builds m_hosts anew and raises OnChanged. Withdraw and DropSilent differ just in the test that
 * they pass to Remove.
 */
#include "localmp/session/PeerList.h"

#include "engine/net/LocalNetworks.h"
#include "engine/scene/Time.h"
#include "localmp/protocol/LocalMpNetConstants.h"
#include "localmp/protocol/PeerNames.h"

#include <algorithm>

constexpr size_t MostPeers = 32;
constexpr size_t MostAddresses = 4; // largest number of addresses kept for one host

// The pointer leads into m_hosts, so it is valid only until the next change of the list.
const DiscoveredPeer* PeerList::FindLocalHost() const
{
    const std::vector<LocalNetwork> networks = LocalNetworks();
    const auto isOwn = [&](const std::string& address) {
        return std::ranges::find(networks, address, &LocalNetwork::address) != networks.end();
    };
    const auto found = std::ranges::find_if(m_hosts, [&](const DiscoveredPeer& host) {
        return isOwn(host.HostAddress) || std::ranges::any_of(host.OtherAddresses, isOwn);
    });
    return found == m_hosts.end() ? nullptr : &*found;
}

void PeerList::Clear()
{
    m_heard.clear();
    UpdateHosts(nullptr);
}

void PeerList::Add(const DiscoveredPeer& found)
{
    DiscoveredPeer peer = found;
    peer.DeviceName = PeerNames::Clean(found.DeviceName);
    // The session's id is what joins the addresses of one host, so an entry without it can't be
    // placed.
    if (peer.SessionId.empty()) return;
    // removes the earlier session of a host that was started anew; the installation's id is the same
    if (!peer.InstallId.empty())
        Remove([&](const DiscoveredPeer& other) {
            return other.InstallId == peer.InstallId && other.HostAddress == peer.HostAddress &&
                   other.SessionId != peer.SessionId;
        });
    const auto known = std::ranges::find_if(m_heard, [&](const DiscoveredPeer& other) {
        return other.SessionId == peer.SessionId && other.HostAddress == peer.HostAddress;
    });
    const auto host = std::ranges::find(m_hosts, peer.SessionId, &DiscoveredPeer::SessionId);
    // The first address is in HostAddress, hence the + 1: with three other addresses, 3 + 1 < 4 is
    // false and a fifth or later sender can't get in either.
    const bool hasRoom =
        host == m_hosts.end() ? m_hosts.size() < MostPeers : host->OtherAddresses.size() + 1 < MostAddresses;
    // An entry that is known is replaced where it stands. It keeps its rank as first or later
    // address, and it is refreshed even when the list is full.
    if (known != m_heard.end())
        *known = peer;
    else if (hasRoom)
        m_heard.push_back(peer);
    else
        return;
    UpdateHosts(&peer);
}

void PeerList::Withdraw(const HostWithdrawal& host)
{
    const auto isGone = [gone = host](const DiscoveredPeer& peer) {
        return peer.SessionId == gone.SessionId && peer.HostAddress == gone.HostAddress;
    };
    Remove(isGone, host.HasOpponent);
}

void PeerList::DropSilent()
{
    const double oldest = Time::RealSinceStart() - LocalMpNetConstants::DiscoveryPeerTimeoutSeconds;
    Remove([&](const DiscoveredPeer& peer) { return peer.LastSeenRealtime < oldest; });
}

void PeerList::Remove(const std::function<bool(const DiscoveredPeer&)>& isGone, bool hasOpponent)
{
    // Copies the entries before they are erased, because the listeners get pointers to them
    // afterwards.
    std::vector<DiscoveredPeer> gone;
    std::ranges::copy_if(m_heard, std::back_inserter(gone), isGone);
    std::erase_if(m_heard, isGone);
    if (!gone.empty()) m_hasLastFoundOpponent = hasOpponent;
    for (const DiscoveredPeer& peer : gone) UpdateHosts(&peer);
}

void PeerList::UpdateHosts(const DiscoveredPeer* changed)
{
    // Example: with S heard at A and then at B, the host S has HostAddress A and OtherAddresses
    // {B}. Once A has fallen silent, the next rebuild makes B the HostAddress.
    m_hosts.clear();
    for (const DiscoveredPeer& peer : m_heard) {
        const auto host = std::ranges::find(m_hosts, peer.SessionId, &DiscoveredPeer::SessionId);
        if (host == m_hosts.end())
            m_hosts.push_back(peer);
        else
            host->OtherAddresses.push_back(peer.HostAddress);
    }
    OnChanged(changed);
}

// How a host on the network decides who may join.
#include "engine/data/bytes/ByteReader.h"
#include "engine/scene/Time.h"
#include "localmp/transports/LocalJoinWire.h"
#include "localmp/transports/wifi/WifiUdpTransport.h"

#include <algorithm>

// How long a link stays open after a refusal or a drop, so that the last message can still arrive.
constexpr double LeaveSeconds = 1.0;
// How long a held device may stay connected without sending a request that can be read.
constexpr double IdentifySeconds = 5.0;
constexpr double RedialSilenceSeconds = 2.0;
constexpr size_t MostHeldJoins = 32;

void WifiUdpTransport::HandleNewcomer(Peer newcomer)
{
    if (IsRedial(newcomer)) { // the joiner who is already connected has called again, so the old connection is given up
        ++m_redialsAccepted;
        LosePeer();
    }
    // Worked out after the old link was given up, because LosePeer clears m_peer and thereby makes
    // room for the joiner who calls again.
    bool isFree = m_isHosting && m_peer == 0;
    if (isFree && !QueueJoinRequests)
        Admit(newcomer);
    else if (isFree && m_held.size() < MostHeldJoins)
        m_held.push_back({newcomer, "wifi-" + std::to_string(++m_lastJoinId), Time::RealSinceStart()});
    else {
        ++m_busyRefused;
        Refuse(newcomer, LocalTransportRefusal::HostBusy);
    }
}

bool WifiUdpTransport::IsRedial(Peer newcomer) const
{
    // Only the host part is compared, since a new call may come from another port. The silence
    // tells a lost link from a second device behind the same address: after 0.5 seconds the
    // newcomer is refused as busy, after 2.5 it replaces the old link.
    return m_isConnected && m_driver.AddressOf(newcomer).host == m_driver.AddressOf(m_peer).host &&
           m_driver.SilentSeconds(m_peer) >= RedialSilenceSeconds;
}

void WifiUdpTransport::Admit(Peer peer)
{
    // Sent before the handlers of OnConnected can send anything, since a joiner who waits for
    // admission ignores game messages until this answer has come.
    Write(peer, LocalJoinWire::Channel, LocalJoinWire::BuildAdmitted());
    m_peer = peer;
    SetConnected();
}

void WifiUdpTransport::Refuse(Peer peer, std::string_view reason)
{
    // The link isn't closed here, as that could cut off the refusal; TickLeaving closes it later.
    Write(peer, LocalTransportRefusal::Channel, LocalTransportRefusal::BuildPayload(reason));
    Leave(peer);
}

void WifiUdpTransport::Leave(Peer peer) { m_leaving.push_back({peer, Time::RealSinceStart() + LeaveSeconds}); }

void WifiUdpTransport::TickLeaving()
{
    std::erase_if(m_leaving, [&](const Leaving& leaving) {
        while (m_driver.Receive(leaving.peer)) {
        } // reads and ignores what the leaving device still sends
        // The link ends as soon as the other side has closed it, or when its time is up, whichever
        // comes first.
        bool isGone = m_driver.StateOf(leaving.peer) == UdpPeers::State::Disconnected;
        if (!isGone && Time::RealSinceStart() < leaving.until) return false;
        m_driver.Disconnect(leaving.peer);
        return true;
    });
}

// --- Those who wait at the door

/// Handles what a waiting joiner has sent since the last frame.
WifiUdpTransport::Wish WifiUdpTransport::HandleHeldRequest(HeldJoin& held, LocalJoinRequest& request)
{
    Wish wish = Wish::Wait;
    while (std::optional<std::string> frame = m_driver.Receive(held.peer)) {
        ByteReader bytes(*frame);
        // Reads the frame as Write builds it: one byte for the channel, two for the length, then
        // the payload.
        bool isAtDoor = bytes.Read<uint8_t>() == LocalJoinWire::Channel;
        std::string_view payload = bytes.Take(bytes.Read<uint16_t>());
        if (!isAtDoor || !bytes.IsWhole()) continue;
        if (LocalJoinWire::IsWithdrawn(payload)) return Wish::Leave;
        std::optional<LocalJoinWire::Request> asked = LocalJoinWire::TryReadRequest(payload);
        // Only the first readable request is listed; repeated ones are ignored, so a joiner
        // appears once.
        if (!asked || std::exchange(held.isListed, true)) continue;
        request = {held.id, asked->displayName, asked->profileIcon, asked->os};
        wish = Wish::Listed;
    }
    // A lost link outweighs a request read in the same frame, so nobody is listed who has already
    // gone.
    return m_driver.StateOf(held.peer) == UdpPeers::State::Disconnected ? Wish::Leave : wish;
}

void WifiUdpTransport::TickHeldJoins()
{
    std::vector<LocalJoinRequest> came;
    // joiners who have left; they are reported after the list was updated, since handlers may change it
    std::vector<std::string> left;
    std::erase_if(m_held, [&](HeldJoin& held) {
        LocalJoinRequest request;
        Wish wish = HandleHeldRequest(held, request);
        if (wish == Wish::Listed) came.push_back(request);
        if (wish == Wish::Leave) {
            m_driver.Disconnect(held.peer);
            if (held.isListed) left.push_back(held.id);
            return true;
        }
        // A device held since 10.0 that has sent no readable request is refused at 15.0, which
        // frees its place among the held joins. Listed joiners have no such limit and wait for the
        // player's answer.
        bool isMute = !held.isListed && Time::RealSinceStart() - held.since >= IdentifySeconds;
        if (isMute) Refuse(held.peer, LocalTransportRefusal::HostBusy);
        return isMute;
    });
    for (const std::string& id : left) OnJoinRequestWithdrawn(id);
    for (const LocalJoinRequest& request : came) OnJoinRequestQueued(request);
}

std::vector<WifiUdpTransport::HeldJoin>::iterator WifiUdpTransport::FindHeld(const std::string& requestId)
{
    return std::ranges::find(m_held, requestId, &HeldJoin::id);
}

bool WifiUdpTransport::AdmitJoinRequest(const std::string& requestId)
{
    auto held = FindHeld(requestId);
    // If there is already an opponent, the request stays held and can be admitted later.
    if (held == m_held.end() || m_peer != 0) return false;
    Peer peer = held->peer;
    m_held.erase(held);
    // The joiner may have gone since the last Tick. The request is then dropped without
    // OnJoinRequestWithdrawn, so the result is the caller's only notice.
    if (m_driver.StateOf(peer) != UdpPeers::State::Connected) {
        m_driver.Disconnect(peer);
        return false;
    }
    Admit(peer);
    return true;
}

void WifiUdpTransport::RefuseJoinRequest(const std::string& requestId, const std::string& reason)
{
    auto held = FindHeld(requestId);
    if (held == m_held.end()) return;
    ++m_joinsRefused;
    // Must come before the erasure, which makes the iterator invalid.
    Refuse(held->peer, reason);
    m_held.erase(held);
}

void WifiUdpTransport::SetJoinIdentity(const std::string& displayName, const std::string& profileIcon)
{
    // ReadPeer copies these into the request once the link is up, so a change after that doesn't
    // reach the host.
    m_joinName = displayName;
    m_joinIcon = profileIcon;
}

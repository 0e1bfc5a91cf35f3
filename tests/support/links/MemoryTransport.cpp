/*
 * Simulates links between devices by putting closures into the receiver's queue, keyed by the
 * air's time at which they arrive. Tick runs those that are due, so nothing that a peer does
 * raises an event here until this device ticks. Messages that must arrive go through
 * ArriveInOrder, which delays them but keeps their sequence, while unreliable ones enter the queue
 * directly and can be lost, doubled or overtaken. Join and LeavePeer set the peer pointers at
 * once, but the connected state of a device changes on arrival, except at the end that leaves.
 */
#include "support/links/MemoryTransport.h"

#include "engine/scene/Time.h"

#include <algorithm>

void MemoryAir::Break()
{
    // Ending one end queues a disconnect at its peer. When the loop reaches that peer, its queue
    // is cleared and it queues its own, so a connected device hears of the break once.
    for (MemoryTransport* device : devices) device->LeavePeer(false);
}

MemoryTransport::MemoryTransport(MemoryAir& air, LocalTransportKind kind) : m_air(air), m_kind(kind)
{
    air.devices.push_back(this);
}

MemoryTransport::~MemoryTransport()
{
    LeavePeer(true);
    std::erase(m_air.devices, this);
}

// --- Finding each other

bool MemoryTransport::StartHost(LocalTransportConfig& config)
{
    LeavePeer(true);
    m_config = config;
    m_hostAddress.clear();
    return m_isHosting = true;
}

MemoryTransport* MemoryTransport::FindHost(const std::string& address) const
{
    MemoryTransport* any = nullptr;
    for (MemoryTransport* device : m_air.devices) {
        if (!device->m_isHosting) continue;
        if (device->m_config.SessionId == address) return device;
        any = device;
    }
    return any;
}

bool MemoryTransport::Join(const std::string& hostAddress, uint16_t)
{
    LeavePeer(true);
    m_isHosting = m_isLooking = false;
    m_hostAddress = hostAddress;
    MemoryTransport* host = FindHost(hostAddress);
    if (!host) {
        // Failures are queued too, so the caller gets them from a later Tick and not from within
        // Join, which returns true in every case.
        ArriveInOrder([this] { OnDisconnected.Raise(); });
    } else if (host->m_peer) {
        ArriveInOrder([this] { OnRefusedByHost.Raise("host_busy"); });
    } else {
        m_peer = host;
        host->m_peer = this;
        for (MemoryTransport* end : {this, host})
            end->ArriveInOrder([end] {
                end->m_isConnected = true;
                end->m_lastPacketAt = end->m_air.now;
                end->OnConnected.Raise();
            });
    }
    return true;
}

void MemoryTransport::LookForHosts()
{
    if (!m_isLooking || m_air.now < m_nextLookAt) return;
    // Looks at most once per second of the air's time, however often Tick is called.
    m_nextLookAt = m_air.now + 1.0;
    std::set<std::string> before = std::exchange(m_found, {});
    std::vector<DiscoveredPeer> hosts;
    for (const MemoryTransport* host : m_air.devices) {
        const LocalTransportConfig& config = host->m_config;
        if (!host->m_isHosting || host->m_peer) continue;
        hosts.push_back({.DeviceName = config.DeviceName,
                         .SessionId = config.SessionId,
                         .ProtocolVersion = config.ProtocolVersion,
                         .AppVersion = config.AppVersion,
                         .OsFamily = config.OsFamily,
                         .TransportKind = m_kind,
                         .IsHost = true,
                         .HostAddress = config.SessionId,
                         .HostPort = config.ConnectPort,
                         .LastSeenRealtime = Time::RealSinceStart(),
                         .CarriesPeerVersion = true,
                         .ProfileIcon = config.ProfileIcon});
        m_found.insert(config.SessionId);
    }
    // A host that has stopped hosting or has taken a peer is missing from the new set, so it is
    // withdrawn here.
    for (const std::string& id : before)
        if (!m_found.contains(id)) OnPeerWithdrawn.Raise({id, id});
    for (const DiscoveredPeer& host : hosts) OnPeerDiscovered.Raise(host);
}

// --- The link

void MemoryTransport::Tick()
{
    LookForHosts();
    while (!m_arrivals.empty() && m_arrivals.begin()->first <= m_air.now) {
        Arrival arrival = std::move(m_arrivals.begin()->second);
        m_arrivals.erase(m_arrivals.begin());
        arrival(); // this message may end the link, and so remove all others that are on their way
    }
}

double MemoryTransport::TravelSeconds()
{
    return m_air.weather.delaySeconds + m_air.weather.jitterSeconds * std::uniform_real_distribution()(m_air.random);
}

void MemoryTransport::ArriveInOrder(Arrival arrival)
{
    // A silence holds these messages back instead of dropping them. With a delay of 0.05 and no
    // jitter, a message sent at 1.0 arrives at 1.05, or at 1.2 if it gets lost once.
    double at = std::max(m_air.now, m_air.silentUntil) + TravelSeconds();
    // This message must arrive, so it is sent again whenever it gets lost. Each simulated loss only delays it.
    while (m_air.Happens(m_air.weather.lost)) at += 0.1 + m_air.weather.delaySeconds;
    // If the previous message arrives at 1.2 and this one would at 1.1, it is moved to 1.2 as
    // well. The multimap keeps equal keys in the order of insertion, so it still comes second.
    m_lastInOrder = std::max(m_lastInOrder, at);
    m_arrivals.emplace(m_lastInOrder, std::move(arrival));
}

void MemoryTransport::Receive(const Event<uint8_t, std::string_view>& event, uint8_t channel,
                              const std::string& payload)
{
    m_lastPacketAt = m_air.now;
    event.Raise(channel, payload);
}

bool MemoryTransport::CanSend(std::string_view payload)
{
    bool fits = payload.size() <= LocalMpNetConstants::MaxPayloadBytes;
    if (!fits) OnTransportError.Raise("Payload exceeds MaxPayloadBytes");
    // Counts one drop per refused call, even if the payload is too large and there is no
    // connection either.
    m_sendsDropped += !fits || !m_isConnected;
    return fits && m_isConnected;
}

void MemoryTransport::SendReliable(uint8_t channel, std::string_view payload)
{
    // After the other end has left, m_peer is null while m_isConnected stays true until the news
    // arrives. Messages sent in between vanish without being counted.
    if (!CanSend(payload) || !m_peer) return;
    // Holds a copy of the payload, as the view may no longer be valid on arrival, and refers to
    // the receiver only, so the sender may be gone by then.
    m_peer->ArriveInOrder([to = m_peer, channel, message = std::string(payload)] {
        to->Receive(to->OnReliableReceived, channel, message);
    });
}

void MemoryTransport::SendUnreliable(uint8_t channel, std::string_view payload)
{
    if (!CanSend(payload) || !m_peer || m_air.now < m_air.silentUntil) return;
    for (int copy = m_air.Happens(m_air.weather.doubled) ? 2 : 1; copy > 0; --copy) {
        // Each copy is lost or delayed on its own, so a doubled message may still arrive once or
        // not at all.
        if (m_air.Happens(m_air.weather.lost)) continue;
        m_peer->m_arrivals.emplace(m_air.now + TravelSeconds(), [to = m_peer, channel, message = std::string(payload)] {
            to->Receive(to->OnUnreliableReceived, channel, message);
        });
    }
}

void MemoryTransport::LeavePeer(bool isQuiet)
{
    MemoryTransport* peer = std::exchange(m_peer, nullptr);
    m_arrivals.clear();
    // Without this, messages of the next link would wait for the arrival time of those just
    // cleared.
    m_lastInOrder = m_air.now;
    bool wasConnected = std::exchange(m_isConnected, false);
    if (wasConnected && !isQuiet) ArriveInOrder([this] { OnDisconnected.Raise(); });
    if (!peer) return;
    peer->m_peer = nullptr;
    peer->ArriveInOrder([peer] { // arrives after everything that was sent before
        peer->m_isConnected = false;
        peer->OnDisconnected.Raise();
    });
}

void MemoryTransport::Disconnect()
{
    m_isHosting = false;
    LeavePeer(true);
}

bool MemoryTransport::DropPeerKeepHosting()
{
    LeavePeer(true);
    return m_isHosting;
}

// Disconnect keeps m_hostAddress, so a joiner can come back after it; StartHost clears the
// address.
bool MemoryTransport::TryReconnect() { return CanReconnect() && Join(std::string(m_hostAddress), 0); }

float MemoryTransport::SecondsSincePeerPacket() const
{
    return m_lastPacketAt < 0.0 ? -1.0f : static_cast<float>(m_air.now - m_lastPacketAt);
}

/*
 * Carries a match over UDP between a host and one opponent, and connects the discovery of hosts
 * with the admission of joiners. Tick drives everything: it brings the announcement in line with
 * the state, updates discovery and the driver, serves leaving and held devices, takes in
 * newcomers, and reads the peer last. A joiner passes from BeginJoin through a request sent in
 * ReadPeer to the host's answer, which leads to SetConnected or a refusal. The value 0 in m_peer
 * means that there is no peer, and handlers may change it during a read.
 */
#include "localmp/transports/wifi/WifiUdpTransport.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/scene/Time.h"
#include "localmp/protocol/LocalMpProtocol.h"
#include "localmp/transports/LocalJoinWire.h"

using namespace LocalMpNetConstants;

WifiUdpTransport::WifiUdpTransport()
{
    // The discovery's events are passed on as the transport's own, so listeners need to know only
    // the transport.
    m_connections.push_back(m_discovery.PeerDiscovered.Connect([this](auto& peer) { OnPeerDiscovered(peer); }));
    m_connections.push_back(m_discovery.PeerWithdrawn.Connect([this](auto& host) { OnPeerWithdrawn(host); }));
    m_connections.push_back(m_discovery.Error.Connect([this](auto& error) { OnTransportError(error); }));
}

WifiUdpTransport::~WifiUdpTransport() { m_discovery.StopAdvertising(); }

// --- Finding each other

bool WifiUdpTransport::StartHost(LocalTransportConfig& config)
{
    Disconnect();
    std::vector<uint16_t> ports;
    // The configured port and those after it are tried first, then the alternate range. With port
    // 5000 and a count of 3, the first candidates are 5000, 5001 and 5002.
    for (int i = 0; i < ConnectPortFallbackCount; ++i) ports.push_back(static_cast<uint16_t>(config.ConnectPort + i));
    for (int i = 0; i < AlternateConnectPortFallbackCount; ++i)
        ports.push_back(static_cast<uint16_t>(AlternateConnectPortBase + i));
    Result<void> bound;
    for (uint16_t port : ports) {
        bound = m_driver.Listen({UdpSocket::EveryNetwork, port});
        if (!bound) continue;
        // The port that was really bound goes back to the caller, and into m_config before
        // advertising starts, because the announcement tells joiners which port to call.
        config.ConnectPort = port;
        m_config = config;
        m_isHosting = true;
        SyncAdvertising();
        return true;
    }
    // Reached only if no port could be bound; the error is that of the last attempt.
    OnTransportError(bound.Error());
    return false;
}

void WifiUdpTransport::StartClient()
{
    Disconnect();
    StartDiscovery();
}

void WifiUdpTransport::StartDiscovery() { m_discovery.StartBrowsing(m_config.DiscoveryPort); }

bool WifiUdpTransport::Join(const std::string& hostAddress, uint16_t hostPort)
{
    return BeginJoin({{hostAddress, hostPort}}, true);
}

bool WifiUdpTransport::Join(const DiscoveredPeer& host)
{
    // The address that was heard comes first, and the others are alternatives on the same port.
    std::vector<NetAddress> addresses{{host.HostAddress, host.HostPort}};
    for (const std::string& other : host.OtherAddresses) addresses.push_back({other, host.HostPort});
    return BeginJoin(std::move(addresses), true);
}

// The list must have at least one entry. It is taken by value, so that TryReconnect can pass
// m_lastHost, which is assigned again below. Without asksToJoin no request is sent, and the link
// counts as connected as soon as the driver has it up.
bool WifiUdpTransport::BeginJoin(std::vector<NetAddress> host, bool asksToJoin)
{
    Disconnect();
    const NetAddress& first = host.front();
    if (first.host.empty()) {
        OnTransportError("Host address is empty");
        return false;
    }
    Result<Peer> called = m_driver.Connect(first, {host.begin() + 1, host.end()});
    if (!called) {
        OnTransportError(Text::Format("Invalid host endpoint: {0}:{1}", first.host, first.port));
        return false;
    }
    m_peer = *called;
    m_lastHost = std::move(host);
    m_asksToJoin = asksToJoin;
    return true;
}

bool WifiUdpTransport::TryReconnect() { return CanReconnect() && BeginJoin(m_lastHost, false); }

/// Announces the host while it has no opponent, and withdraws it afterwards.
void WifiUdpTransport::SyncAdvertising()
{
    bool isFree = m_isHosting && m_peer == 0;
    // Acts only when the state changes, so it can be called in every frame without restarting or
    // withdrawing the announcement again.
    if (isFree == m_discovery.IsAdvertising()) return;
    if (isFree)
        m_discovery.StartAdvertising(m_config);
    else
        m_discovery.StopAdvertising(m_peer != 0);
}

// --- The frame

void WifiUdpTransport::Tick()
{
    SyncAdvertising();
    m_discovery.Tick();
    m_driver.Update(Time::RealSinceStart());
    TickLeaving();
    // Runs before newcomers are accepted, so a device held in this frame has its messages read in
    // the next one.
    TickHeldJoins();
    while (Peer newcomer = m_driver.Accept()) HandleNewcomer(newcomer);
    ReadPeer();
}

void WifiUdpTransport::ReadPeer()
{
    // Remembered because a handler may close the link or start another during the loop; the check
    // at the end then leaves the new peer alone.
    Peer peer = m_peer;
    if (peer == 0) return;
    // The request has to wait until the link is up. Clearing the flag first makes sure that it is
    // sent only once.
    if (m_asksToJoin && m_driver.StateOf(peer) == UdpPeers::State::Connected) {
        m_asksToJoin = false;
        m_awaitsAdmission = Write(peer, LocalJoinWire::Channel,
                                  LocalJoinWire::BuildRequest({m_joinName, m_joinIcon, LocalOsFamily::Android}));
    }
    // Serves a reconnecting joiner, who doesn't wait for an answer. In later frames SetConnected
    // returns at once.
    if (!m_isHosting && !m_awaitsAdmission && m_driver.StateOf(peer) == UdpPeers::State::Connected) SetConnected();
    while (std::optional<std::string> frame = m_driver.Receive(peer)) { // stops when a handler has closed the link
        ByteReader bytes(*frame);
        auto channel = bytes.Read<uint8_t>();
        auto length = bytes.Read<uint16_t>();
        // A frame too short for its header is skipped silently. One whose header promises more
        // than it holds, such as a length of 10 with 6 bytes left, is reported below.
        if (!bytes.IsWhole()) continue;
        std::string_view payload = bytes.Take(length);
        if (bytes.IsWhole() && length <= MaxPayloadBytes)
            Take(channel, payload);
        else
            OnTransportError("Invalid payload length");
    }
    if (m_peer == peer && m_driver.StateOf(peer) == UdpPeers::State::Disconnected) LosePeer();
}

void WifiUdpTransport::Take(uint8_t channel, std::string_view payload)
{
    m_lastPacketAt = Time::RealSinceStart();
    // These two channels never reach the game. A host that admits at once also gets the joiner's
    // request here, and ignores it because it awaits no answer itself.
    if (channel == LocalJoinWire::Channel || channel == LocalTransportRefusal::Channel)
        HandleAdmissionAnswer(channel, payload);
    else if (m_isConnected)
        (channel == LocalMpProtocol::ChannelFight ? OnUnreliableReceived : OnReliableReceived)(channel, payload);
}

/// Handles the host's answer to this device's wish to join.
void WifiUdpTransport::HandleAdmissionAnswer(uint8_t channel, std::string_view payload)
{
    if (!m_awaitsAdmission) return;
    if (channel == LocalJoinWire::Channel && LocalJoinWire::IsAdmitted(payload)) {
        m_awaitsAdmission = false;
        SetConnected();
    } else if (std::optional<std::string> reason = LocalTransportRefusal::TryRead(channel, payload)) {
        // Cleared before the handlers run, so that a Disconnect called by them doesn't send a
        // withdrawal to a host that has already refused.
        m_awaitsAdmission = false;
        OnRefusedByHost(*reason);
    }
}

// --- The link

void WifiUdpTransport::SetConnected()
{
    // Raises OnConnected once for each link, however often this is called.
    if (std::exchange(m_isConnected, true)) return;
    m_lastPacketAt = Time::RealSinceStart();
    OnConnected();
}

void WifiUdpTransport::LosePeer()
{
    // The peer and the flags are cleared before OnDisconnected, so that a handler can call a host
    // again at once. A device that still hosts is announced again by the next SyncAdvertising.
    m_driver.Disconnect(std::exchange(m_peer, 0));
    m_asksToJoin = m_awaitsAdmission = m_isConnected = false;
    OnDisconnected();
}

void WifiUdpTransport::Disconnect()
{
    // Has to be written before the driver closes, so that the host can take this device off its
    // list.
    if (m_awaitsAdmission) Write(m_peer, LocalJoinWire::Channel, LocalJoinWire::BuildWithdrawn());
    m_driver.Close();
    m_discovery.StopAdvertising();
    m_discovery.StopBrowsing();
    m_held.clear();
    m_leaving.clear();
    // The address in m_lastHost is kept for TryReconnect. OnDisconnected isn't raised, since the
    // caller itself ended the link.
    m_peer = 0;
    m_isHosting = m_asksToJoin = m_awaitsAdmission = m_isConnected = false;
}

bool WifiUdpTransport::DropPeerKeepHosting()
{
    // The peer joins the leaving devices instead of being cut off, so messages already sent to it
    // still have a second to arrive.
    if (m_peer != 0) Leave(std::exchange(m_peer, 0));
    m_isConnected = false;
    return m_isHosting;
}

bool WifiUdpTransport::Write(Peer peer, uint8_t channel, std::string_view payload, bool isReliable)
{
    // A payload of 5 bytes makes a frame of 8. The length has only 16 bits, so callers must keep
    // the payload within 65535 bytes.
    ByteWriter frame;
    frame.Write(channel);
    frame.Write(static_cast<uint16_t>(payload.size()));
    frame.WriteBytes(payload);
    bool isTaken = m_driver.Send(peer, frame.Bytes(), isReliable);
    m_sendsRefused += !isTaken;
    return isTaken;
}

void WifiUdpTransport::Send(uint8_t channel, std::string_view payload, bool isReliable)
{
    bool fits = payload.size() <= MaxPayloadBytes;
    if (!fits) OnTransportError("Payload exceeds MaxPayloadBytes");
    // Write runs only if the message fits and the link is up. A message that the driver doesn't
    // take is counted here and also in m_sendsRefused.
    m_sendsDropped += !fits || !m_isConnected || !Write(m_peer, channel, payload, isReliable);
}

bool WifiUdpTransport::PeerReachable() const
{
    return m_isConnected && m_driver.StateOf(m_peer) == UdpPeers::State::Connected;
}

float WifiUdpTransport::SecondsSincePeerPacket() const
{
    // A result of -1 means that no packet time has been noted yet.
    return m_lastPacketAt < 0.0 ? -1.0f : static_cast<float>(Time::RealSinceStart() - m_lastPacketAt);
}

std::string WifiUdpTransport::DescribeLink() const
{
    bool isAlive = m_isHosting || m_peer != 0;
    // The names must stand in the order of UdpPeers::State, whose value is used as the index.
    static constexpr const char* states[] = {"Disconnected", "Connecting", "Connected"};
    const char* state = m_peer == 0 ? "n/a" : states[static_cast<int>(m_driver.StateOf(m_peer))];
    return Text::Format("driverAlive={0} isConnected={1} peerReachable={2} conns={3} connState={4} ", isAlive,
                        m_isConnected, PeerReachable(), m_peer == 0 ? 0 : 1, state) +
           Text::Format("silence={0:0.00}s sendsDropped={1} refused={2} lastSendError={3} ", SecondsSincePeerPacket(),
                        m_sendsDropped, m_sendsRefused, m_sendsRefused == 0 ? "none" : "NotTaken") +
           Text::Format("redialsAccepted={0} busyRefused={1} heldJoins={2} joinsRefused={3} awaitingAdmission={4}",
                        m_redialsAccepted, m_busyRefused, m_held.size(), m_joinsRefused, m_awaitsAdmission);
}

// Carries a local match over the network that both devices are in. The host plays with the first joiner, or lets
// joiners wait until the player has chosen one; all others are told that the host is busy.
#pragma once

#include "engine/net/UdpPeers.h"
#include "localmp/transports/ILocalTransport.h"
#include "localmp/transports/wifi/LanUdpDiscovery.h"

// On phones, the Wi-Fi radio would have to be kept awake during a match or a search. The game has no version for phones
// yet.
class WifiUdpTransport final : public ILocalTransport, public ILocalJoinQueue
{
public:
    WifiUdpTransport();
    ~WifiUdpTransport() override;

    LocalTransportKind Kind() const override { return LocalTransportKind::Wifi; }
    ILocalJoinQueue* JoinQueue() override { return this; }

    bool StartHost(LocalTransportConfig& config) override;
    void StartClient() override;
    void StartDiscovery() override;
    void StopDiscovery() override { m_discovery.StopBrowsing(); }
    bool Join(const std::string& hostAddress, uint16_t hostPort) override;
    bool Join(const DiscoveredPeer& host) override;

    void Tick() override;
    void SendReliable(uint8_t channel, std::string_view payload) override { Send(channel, payload, true); }
    void SendUnreliable(uint8_t channel, std::string_view payload) override { Send(channel, payload, false); }
    void FlushSends() override { m_driver.Flush(); }
    void Disconnect() override;
    bool DropPeerKeepHosting() override;
    bool TryReconnect() override;
    bool CanReconnect() const override { return !m_isHosting && !m_lastHost.empty(); }

    bool PeerReachable() const override;
    float SecondsSincePeerPacket() const override;
    int SendsDropped() const override { return m_sendsDropped; }
    std::string DescribeLink() const override;

    bool AdmitJoinRequest(const std::string& requestId) override;
    void RefuseJoinRequest(const std::string& requestId, const std::string& reason) override;
    void SetJoinIdentity(const std::string& displayName, const std::string& profileIcon) override;
    bool AwaitingAdmission() const override { return m_awaitsAdmission; }

private:
    using Peer = UdpPeers::Id;
    struct HeldJoin // a joiner that waits for admission
    {
        Peer peer;
        std::string id;
        double since;
        bool isListed = false; // whether the joiner has sent a name, and is listed for the host's player
    };
    struct Leaving // a joiner who was refused, and is disconnected a moment later so that the refusal can arrive
    {
        Peer peer;
        double until;
    };

    bool BeginJoin(std::vector<NetAddress> host, bool asksToJoin);
    void Send(uint8_t channel, std::string_view payload, bool isReliable);
    bool Write(Peer peer, uint8_t channel, std::string_view payload, bool isReliable = true);
    void SetConnected();
    void LosePeer();
    void ReadPeer();
    void Take(uint8_t channel, std::string_view payload);
    void HandleAdmissionAnswer(uint8_t channel, std::string_view payload);

    void SyncAdvertising();
    void HandleNewcomer(Peer newcomer);
    void Admit(Peer peer);
    bool IsRedial(Peer newcomer) const;
    void Refuse(Peer peer, std::string_view reason);
    void Leave(Peer peer);
    void TickLeaving();
    void TickHeldJoins();
    enum class Wish : int
    {
        Wait,
        Listed,
        Leave
    };
    Wish HandleHeldRequest(HeldJoin& held, LocalJoinRequest& request);
    std::vector<HeldJoin>::iterator FindHeld(const std::string& requestId);

    UdpPeers m_driver;
    LanUdpDiscovery m_discovery;
    std::vector<Connection> m_connections;
    LocalTransportConfig m_config;
    bool m_isHosting = false;
    Peer m_peer = 0; // the other device of the match: the admitted joiner, or the host that this device calls
    bool m_isConnected = false;
    double m_lastPacketAt = -1.0;
    int m_sendsDropped = 0;
    int m_sendsRefused = 0; // how many datagrams the operating system has refused to send
    int m_redialsAccepted = 0, m_busyRefused = 0, m_joinsRefused = 0;

    std::vector<HeldJoin> m_held;
    std::vector<Leaving> m_leaving;
    int m_lastJoinId = 0;

    std::vector<NetAddress> m_lastHost; // the addresses of the host that this device has called last
    std::string m_joinName, m_joinIcon;
    bool m_asksToJoin = false; // whether this device asks to join as soon as it is connected to the host
    bool m_awaitsAdmission = false;
};

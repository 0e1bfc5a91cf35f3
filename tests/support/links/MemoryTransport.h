// Links between devices that all exist within one test, with their own clock: time passes when the test says so, and
// the same messages get lost in every run.
//
//     MemoryAir air;
//     LocalMpSessionService host(std::make_unique<MemoryTransport>(air));
//     LocalMpSessionService joiner(std::make_unique<MemoryTransport>(air));
//     air.weather = {.delaySeconds = 0.05, .lost = 0.2};
//     air.now += 1.0 / 60.0; // and then both tick
#pragma once

#include "localmp/transports/ILocalTransport.h"

#include <functional>
#include <map>
#include <random>
#include <set>

class MemoryTransport;

/// The medium between the devices. It must outlive them.
struct MemoryAir
{
    struct Weather
    {
        double delaySeconds = 0.0; // seconds that a message takes in one direction
        double jitterSeconds = 0.0;
        // chance from 0 to 1 that a message gets lost; those that must arrive are only delayed by this
        double lost = 0.0;
        double doubled = 0.0;
    };
    Weather weather;
    double now = 0.0;
    double silentUntil = 0.0; // time until which nothing gets through
    /// Cuts every link. Joiners may connect again.
    void Break();

    bool Happens(double chance) { return std::bernoulli_distribution(chance)(random); }
    std::mt19937 random{1};
    std::vector<MemoryTransport*> devices;
};

class MemoryTransport final : public ILocalTransport
{
public:
    explicit MemoryTransport(MemoryAir& air, LocalTransportKind kind = LocalTransportKind::Wifi);
    ~MemoryTransport() override;

    LocalTransportKind Kind() const override { return m_kind; }
    bool StartHost(LocalTransportConfig& config) override;
    void StartClient() override { m_isHosting = false; }
    void StartDiscovery() override { m_isLooking = true; }
    void StopDiscovery() override { m_isLooking = false; }
    using ILocalTransport::Join;
    /// `hostAddress` is the host's session id. Any other text reaches the only host, if there is just one.
    bool Join(const std::string& hostAddress, uint16_t hostPort) override;

    void Tick() override;
    void SendReliable(uint8_t channel, std::string_view payload) override;
    void SendUnreliable(uint8_t channel, std::string_view payload) override;
    void FlushSends() override {}
    void Disconnect() override;
    bool DropPeerKeepHosting() override;
    bool TryReconnect() override;
    bool CanReconnect() const override { return !m_isHosting && !m_hostAddress.empty(); }

    bool PeerReachable() const override { return m_isConnected; }
    float SecondsSincePeerPacket() const override;
    int SendsDropped() const override { return m_sendsDropped; }
    std::string DescribeLink() const override { return m_isConnected ? "connected" : "not connected"; }

private:
    friend MemoryAir;
    using Arrival = std::function<void()>;

    MemoryTransport* FindHost(const std::string& address) const;
    void LookForHosts();
    bool CanSend(std::string_view payload);
    double TravelSeconds();
    /// Delivers the message after all earlier ones that must keep their order.
    void ArriveInOrder(Arrival arrival);
    void Receive(const Event<uint8_t, std::string_view>& event, uint8_t channel, const std::string& payload);
    /// Ends the link. Both ends are told of it, but this one only if `isQuiet` is false.
    void LeavePeer(bool isQuiet);

    MemoryAir& m_air;
    LocalTransportKind m_kind;
    LocalTransportConfig m_config;
    bool m_isHosting = false, m_isLooking = false, m_isConnected = false;
    std::string m_hostAddress;
    MemoryTransport* m_peer = nullptr;
    std::multimap<double, Arrival> m_arrivals;
    double m_lastInOrder = 0.0, m_lastPacketAt = -1.0, m_nextLookAt = 0.0;
    std::set<std::string> m_found; // session ids of the hosts that were found
    int m_sendsDropped = 0;
};

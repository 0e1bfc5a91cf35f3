// How devices on one network find each other without a server: a host announces itself to all devices once a second,
// and devices that look for hosts listen. Polled in each frame; belongs to the Wi-Fi transport.
#pragma once

#include "engine/base/Event.h"
#include "engine/net/UdpSocket.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "localmp/transports/LocalTransportConfig.h"

class Fields;

class LanUdpDiscovery
{
public:
    void StartAdvertising(const LocalTransportConfig& config);
    /// Announces that hosting has ended, and whether that is because an opponent has joined.
    void StopAdvertising(bool hasOpponent = false);
    bool IsAdvertising() const { return m_isAdvertising; }
    void StartBrowsing(uint16_t port);
    void StopBrowsing();
    void Tick();

    Event<const DiscoveredPeer&> PeerDiscovered;
    Event<const HostWithdrawal&> PeerWithdrawn;
    Event<const std::string&> Error;

    /// The address at which other devices on the network can most likely reach this one.
    static std::string ResolveBestLocalAddress();
    static bool IsOnLocalNetwork();

private:
    /// A host's announcement, which is sent as JSON.
    struct AnnouncePayload
    {
        std::string magic;
        std::string deviceName;
        std::string sessionId;
        int protocolVersion = 0;
        std::string appVersion;
        int osFamily = 0;
        int transportKind = 0;
        // true: the device waits for an opponent; false: it has found one, and takes its announcement back
        bool isHost = true;
        std::string hostAddress;
        int hostPort = 0;
        std::string installId;
        std::string profileIcon;
        void Describe(Fields& f);
    };

    struct Search // Counts what was received during a search.
    {
        double since = 0.0, nextReportAt = 0.0;
        int datagrams = 0, listed = 0, own = 0, withdrawn = 0, rejected = 0;
    };

    void Open(uint16_t port, const char* why);
    void Announce();
    void Withdraw(bool hasOpponent);
    void Broadcast(AnnouncePayload payload, const char* what);
    void Take(const Datagram& datagram);
    void Reject(const std::string& why);
    void ReportSearch();

    UdpSocket m_socket;
    uint16_t m_port = 0;
    double m_nextOpenAt = 0.0;
    LocalTransportConfig m_config; // describes the session that is announced
    bool m_isAdvertising = false;
    bool m_isBrowsing = false;
    Search m_search;
    double m_nextAnnounceAt = 0.0;
};

/*
 * Announces a hosted session by UDP broadcast and listens for the announcements of others, using
 * JSON records. Tick drives both: it reopens a missing socket, reads a limited number of
 * datagrams, and announces when the interval is over. Advertising and browsing share one listening
 * socket, while Broadcast opens a short-lived socket for each network. What is heard passes
 * through Take, which raises PeerDiscovered or PeerWithdrawn, or counts the datagram as the
 * device's own or rejected. StartAdvertising has to come before a withdrawal, which describes the
 * session from the stored config.
 */
#include "localmp/transports/wifi/LanUdpDiscovery.h"

#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/net/LocalNetworks.h"
#include "engine/scene/Time.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/transports/LocalMpInstallId.h"

#include <algorithm>

using namespace LocalMpNetConstants;

constexpr double RebindRetrySeconds = 2.0;
constexpr double BrowseReportIntervalSeconds = 15.0;
// Keeps a flood of datagrams from holding up the frame; what is left over is read in the next one.
constexpr int MostDatagrams = 256; // largest number of datagrams that are read in one frame
/// Reaches every copy of the game on this device. If several copies share a port, only one of them would receive
/// messages to 127.0.0.1.
constexpr const char* OwnDevice = "127.255.255.255";
constexpr const char* Everybody = "255.255.255.255";

void LanUdpDiscovery::AnnouncePayload::Describe(Fields& f)
{
    MEMBERS(f, magic, deviceName, sessionId, protocolVersion, appVersion, osFamily, transportKind, isHost, hostAddress,
            hostPort, installId, profileIcon);
}

void LanUdpDiscovery::Open(uint16_t port, const char* why)
{
    // Set before the attempt, so that a port that can't be bound is tried, and its error reported,
    // only every two seconds by Tick.
    m_nextOpenAt = Time::RealSinceStart() + RebindRetrySeconds;
    m_port = port;
    if (m_socket.IsOpen()) return;
    if (Result<void> opened = m_socket.Open({"0.0.0.0", port}, true); !opened)
        Error(Text::Format("Discovery bind failed on {0} ({1}): {2}", port, why, opened.Error()));
}

void LanUdpDiscovery::StartAdvertising(const LocalTransportConfig& config)
{
    m_config = config;
    m_isAdvertising = true;
    // Zero lies in the past, so the next Tick announces the host without waiting for an interval.
    m_nextAnnounceAt = 0.0;
    Open(config.DiscoveryPort, "host started");
}

void LanUdpDiscovery::StopAdvertising(bool hasOpponent)
{
    // The exchange makes repeated calls harmless: a hosting that has already ended isn't withdrawn
    // again.
    if (std::exchange(m_isAdvertising, false)) Withdraw(hasOpponent);
}

void LanUdpDiscovery::StartBrowsing(uint16_t port)
{
    Open(port, "search started");
    // A second call during a search keeps its counts and its start time.
    if (std::exchange(m_isBrowsing, true)) return;
    while (m_socket.Receive()) {
    } // discards datagrams that arrived before the search
    double now = Time::RealSinceStart();
    m_search = {.since = now, .nextReportAt = now + BrowseReportIntervalSeconds};
}

void LanUdpDiscovery::StopBrowsing()
{
    if (std::exchange(m_isBrowsing, false)) ReportSearch();
}

void LanUdpDiscovery::ReportSearch()
{
    double now = Time::RealSinceStart();
    m_search.nextReportAt = now + BrowseReportIntervalSeconds;
    LocalMpLog::Debug(Text::Format("Searched for {0:0}s: datagrams={1} listed={2} own={3} withdrawn={4} rejected={5}",
                                   now - m_search.since, m_search.datagrams, m_search.listed, m_search.own,
                                   m_search.withdrawn, m_search.rejected));
}

void LanUdpDiscovery::Tick()
{
    double now = Time::RealSinceStart();
    if ((m_isBrowsing || m_isAdvertising) && !m_socket.IsOpen() && now >= m_nextOpenAt) Open(m_port, "no socket");
    // Datagrams are read even if nobody searches, so that old announcements don't pile up in the
    // socket. The flag is tested for each one, since a handler called by Take may stop the search.
    for (int i = 0; i < MostDatagrams; ++i) {
        std::optional<Datagram> datagram = m_socket.Receive();
        if (!datagram) break;
        if (m_isBrowsing) Take(*datagram);
    }
    if (m_isBrowsing && now >= m_search.nextReportAt) ReportSearch();
    if (!m_isAdvertising || now < m_nextAnnounceAt) return;
    m_nextAnnounceAt = now + DiscoveryAnnounceIntervalSeconds;
    Announce();
}

// --- Telling others

void LanUdpDiscovery::Announce()
{
    // The address is missing here because Broadcast fills it in for each network. The isHost
    // member keeps its default, true, which Take requires of an announcement.
    Broadcast({.magic = DiscoveryMagic,
               .deviceName = m_config.DeviceName,
               .sessionId = m_config.SessionId,
               .protocolVersion = m_config.ProtocolVersion,
               .appVersion = m_config.AppVersion,
               .osFamily = static_cast<int>(m_config.OsFamily),
               .transportKind = static_cast<int>(m_config.TransportKind),
               .hostPort = m_config.ConnectPort,
               .installId = LocalMpInstallId::Value(),
               .profileIcon = m_config.ProfileIcon},
              "announce");
}

void LanUdpDiscovery::Withdraw(bool hasOpponent)
{
    // UDP may lose datagrams, so the same withdrawal is sent several times. Its isHost says
    // whether the place is still free: with an opponent it is false, and Take turns that back into
    // true for the last member of the HostWithdrawal.
    for (int copy = 0; copy < DiscoveryWithdrawCopies; ++copy)
        Broadcast({.magic = DiscoveryWithdrawMagic,
                   .deviceName = m_config.DeviceName,
                   .sessionId = m_config.SessionId,
                   .isHost = !hasOpponent,
                   .installId = LocalMpInstallId::Value()},
                  "withdraw");
}

/// The networks in which other devices may be. They include addresses of the form 169.254.x.x, which two devices assign
/// to themselves if they are only connected by a cable.
static std::vector<LocalNetwork> SharedNetworks()
{
    std::vector<LocalNetwork> networks = LocalNetworks();
    std::erase_if(networks,
                  [](const LocalNetwork& network) { return network.isLoopback || network.broadcast.empty(); });
    return networks;
}

void LanUdpDiscovery::Broadcast(AnnouncePayload payload, const char* what)
{
    std::string failure;
    int sent = 0;
    auto send = [&](UdpSocket& socket, const std::string& to) {
        Result<void> gone = socket.Send({to, m_config.DiscoveryPort}, ToJson(payload).Write());
        sent += static_cast<bool>(gone);
        if (!gone) failure = gone.Error();
    };
    // Binding to the network's own address makes the datagram come from there, and the receiver's
    // Take uses this sender address as the address of the host.
    for (const LocalNetwork& network : SharedNetworks()) {
        UdpSocket socket; // bound to this device's address in the network, so that answers arrive
        payload.hostAddress = network.address;
        if (socket.Open({network.address, 0})) send(socket, network.broadcast);
    }
    payload.hostAddress = ResolveBestLocalAddress();
    send(m_socket, OwnDevice);
    // The general broadcast is only a last resort, for when neither a network nor this device
    // could be reached. An error is reported only if that fails too.
    if (sent == 0) send(m_socket, Everybody);
    if (sent == 0) Error(Text::Format("Discovery {0} failed: {1}", what, failure));
}

bool LanUdpDiscovery::IsOnLocalNetwork() { return !SharedNetworks().empty(); }

std::string LanUdpDiscovery::ResolveBestLocalAddress()
{
    auto distance = [](const LocalNetwork& network) {
        const std::string& address = network.address;
        if (address.starts_with("192.168.")) return 0;
        if (address.starts_with("169.254.")) return 4;
        int second = address.starts_with("172.") ? std::atoi(address.c_str() + 4) : 0;
        return second >= 16 && second <= 31 ? 1 : address.starts_with("10.") ? 2 : 3;
    };
    std::vector<LocalNetwork> networks = SharedNetworks();
    // Of several equally good networks, min_element picks the first.
    auto best = std::ranges::min_element(networks, {}, distance);
    return best == networks.end() ? "127.0.0.1" : best->address;
}

// --- Hearing others

void LanUdpDiscovery::Take(const Datagram& datagram)
{
    // The limits on size, depth and number of values bound the work that a datagram from a
    // stranger can cause.
    Result<AnnouncePayload> read =
        ParseRecord<AnnouncePayload>(datagram.bytes, KeyMatch::Exact, {.bytes = 1500, .depth = 4, .values = 64});
    ++m_search.datagrams;
    if (!read) return Reject("Discovery parse error: " + read.Error());
    const AnnouncePayload& payload = *read;
    if (payload.magic == DiscoveryWithdrawMagic) {
        ++m_search.withdrawn;
        // A withdrawal without a session is counted but not passed on, since it names no host that
        // could be removed.
        if (!payload.sessionId.empty()) PeerWithdrawn({payload.sessionId, datagram.from.host, !payload.isHost});
        return;
    }
    if (payload.magic != DiscoveryMagic || !payload.isHost) return Reject("Discovery heard somebody who hosts nothing");
    // A broadcast also comes back to its sender, so a device that hosts and searches at once would
    // otherwise list itself.
    if (m_isAdvertising && payload.sessionId == m_config.SessionId) {
        ++m_search.own;
        return;
    }
    ++m_search.listed;
    // The port is clamped before the cast, which would wrap it: 70000 becomes 65535 instead of
    // 4464, and 0 becomes 1.
    PeerDiscovered({.DeviceName = payload.deviceName,
                    .SessionId = payload.sessionId,
                    .ProtocolVersion = payload.protocolVersion,
                    .AppVersion = payload.appVersion,
                    .OsFamily = static_cast<LocalOsFamily>(payload.osFamily),
                    .TransportKind = LocalTransportKind::Wifi,
                    .IsHost = true,
                    // the address from which the message really came, whatever the message says
                    .HostAddress = datagram.from.host,
                    .HostPort = static_cast<uint16_t>(std::clamp(payload.hostPort, 1, 65535)),
                    .LastSeenRealtime = Time::RealSinceStart(),
                    .InstallId = payload.installId,
                    .CarriesPeerVersion = true,
                    .ProfileIcon = payload.profileIcon});
}

/// Logs the first invalid message only, and doesn't tell the player, since any device may send anything to this port.
void LanUdpDiscovery::Reject(const std::string& why)
{
    // The count starts again with each search, so each search can log one warning.
    if (m_search.rejected++ == 0) LocalMpLog::Warn(why);
}

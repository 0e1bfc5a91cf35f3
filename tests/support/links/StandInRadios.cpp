/*
 * Lets radios of the same kind find and talk to each other through their shared list, without real
 * hardware. Calls change the state of both radios directly, but report results only as events in
 * the queue of the radio concerned, which its owner reads with PollEvent. One radio serves or
 * advertises and another one looks for it and connects. Meet then links the two, and Part unlinks
 * them and tells the end that stays. Nearby and Apple hosts may also hold a joiner back until they
 * admit or refuse it.
 */
#include "support/links/StandInRadios.h"

// --- Bluetooth

std::vector<BtPeer> StandInBluetooth::ListBonded()
{
    std::vector<BtPeer> peers;
    for (StandInRadio* radio : all)
        if (radio != this) peers.push_back({"Phone", static_cast<StandInBluetooth*>(radio)->m_name, true});
    return peers;
}

void StandInBluetooth::ProbeHosts(const std::string&)
{
    for (const BtPeer& peer : ListBonded())
        if (answersProbes && Find<StandInBluetooth>(peer.Address)->m_isServing)
            Tell(BtNativeEventKind::Host, peer.Address + "\tPhone");
    Tell(BtNativeEventKind::ProbeDone, answersProbes ? "found=1 responded=1 expected=1" : "expected=1 responded=0");
}

void StandInBluetooth::Connect(const std::string& address, const std::string&)
{
    auto* host = Find<StandInBluetooth>(address);
    // A host with a peer is refused just like an absent one, so a connection is never taken over
    // by a third radio.
    if (!host || !host->m_isServing || host->m_peer) return Tell(BtNativeEventKind::Error, "no such service");
    Meet(*host);
    Tell(BtNativeEventKind::Connected, address);
    host->Tell(BtNativeEventKind::Connected, m_name);
}

void StandInBluetooth::Close()
{
    m_isServing = false;
    Part();
    // Discards unread events, so that reopening this radio doesn't bring up those of the former
    // connection.
    while (PollEvent()) {
    }
}

// --- Nearby

void StandInNearby::StartAdvertising(const std::string& localName)
{
    m_advertised = localName;
    Tell(NearbyEventKind::Advertising, "1");
    // Covers radios that are already looking; StartDiscovery covers those already advertising. So
    // the two may start in either order.
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInNearby*>(radio); other->m_isLooking)
            other->Tell(NearbyEventKind::EndpointFound, m_name + "\t" + m_advertised);
}

void StandInNearby::StopAdvertising()
{
    // A non-empty m_advertised means that this radio advertises. Emptying it first makes a second
    // call do nothing, which matters as both Connect and Close call this.
    if (std::exchange(m_advertised, "").empty()) return;
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInNearby*>(radio); other->m_isLooking)
            other->Tell(NearbyEventKind::EndpointLost, m_name);
}

void StandInNearby::StartDiscovery()
{
    m_isLooking = true;
    Tell(NearbyEventKind::Discovering, "1");
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInNearby*>(radio); !other->m_advertised.empty())
            Tell(NearbyEventKind::EndpointFound, other->m_name + "\t" + other->m_advertised);
}

void StandInNearby::RequestConnection(const std::string& endpointId, const std::string& localName)
{
    // Kept because the host may connect much later, from Admit, and then needs this name for its
    // event.
    m_joinName = localName;
    auto* host = Find<StandInNearby>(endpointId);
    if (!host || host->m_advertised.empty()) return Tell(NearbyEventKind::Refused, "busy");
    if (!host->m_queuesJoins) return host->Connect(*this);
    host->Tell(NearbyEventKind::JoinRequest, m_name + "\t" + localName);
    Tell(NearbyEventKind::Awaiting);
}

void StandInNearby::Connect(StandInNearby& joiner)
{
    Meet(joiner);
    joiner.Tell(NearbyEventKind::Connected, m_name + "\t" + m_advertised);
    Tell(NearbyEventKind::Connected, joiner.m_name + "\t" + joiner.m_joinName);
    // Must follow the Connected event, which still contains m_advertised. A joiner that is looking
    // hears of the lost endpoint too, as its flag is cleared only afterwards.
    StopAdvertising();
    joiner.m_isLooking = false;
}

bool StandInNearby::Admit(const std::string& endpointId)
{
    auto* joiner = Find<StandInNearby>(endpointId);
    if (joiner) Connect(*joiner);
    return joiner;
}

void StandInNearby::Refuse(const std::string& endpointId)
{
    if (auto* joiner = Find<StandInNearby>(endpointId)) joiner->Tell(NearbyEventKind::Refused, "no");
}

void StandInNearby::Close()
{
    StopAdvertising();
    m_isLooking = false;
    Part();
}

// --- Apple peer

void StandInApplePeer::TellServices(StandInApplePeer& to, ApplePeerEventKind kind) const
{
    // Each service is reported twice, first with its record and then by name alone. For the name
    // "Ann" and the record "x", the texts are "c", "Ann" and "x", and then "f" and "Ann",
    // separated by tabs.
    to.Tell(kind, "c\t" + m_name + "\t" + m_record);
    to.Tell(kind, "f\t" + m_name);
}

void StandInApplePeer::StartAdvertising(const std::string& instanceName, const std::string& txtRecord)
{
    // Replaces the default name, as Dial looks for the host by its instance name.
    m_name = instanceName;
    m_record = txtRecord;
    Tell(ApplePeerEventKind::Advertising, "1");
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInApplePeer*>(radio); other->m_isLooking)
            TellServices(*other, ApplePeerEventKind::PeerFound);
}

void StandInApplePeer::StopAdvertising()
{
    // The record is already empty when the loss is told, so the "c" text then ends with a tab.
    if (std::exchange(m_record, "").empty()) return;
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInApplePeer*>(radio); other->m_isLooking)
            TellServices(*other, ApplePeerEventKind::PeerLost);
}

void StandInApplePeer::StartBrowsing()
{
    m_isLooking = true;
    Tell(ApplePeerEventKind::Browsing, "1");
    for (StandInRadio* radio : all)
        if (auto* other = static_cast<StandInApplePeer*>(radio); !other->m_record.empty())
            other->TellServices(*this, ApplePeerEventKind::PeerFound);
}

void StandInApplePeer::Dial(const std::string& instanceName, bool opensFight)
{
    auto* host = Find<StandInApplePeer>(instanceName);
    if (!host || host->m_record.empty() || host->m_peer) return; // there is no free host of this name
    // The joiner is told that it is connected even if the host goes on to hold it, so it can send
    // its first data to be judged.
    Tell(ApplePeerEventKind::TcpConnected, instanceName);
    if (host->m_queuesJoins) {
        // Shared by all radios, so no two held joiners have the same id.
        static int lastId = 0;
        m_heldBy = host;
        m_heldId = ++lastId;
        return host->Tell(ApplePeerEventKind::JoinHeld, std::to_string(m_heldId));
    }
    Meet(*host);
    host->Tell(ApplePeerEventKind::TcpConnected, m_name);
    if (opensFight) OpenFight();
}

void StandInApplePeer::OpenFight()
{
    // A held joiner has no peer yet, so for it this does nothing. As Dial returns early in that
    // case, the fight link must be opened after admission.
    if (!m_peer) return;
    Tell(ApplePeerEventKind::UdpConnected);
    static_cast<StandInApplePeer*>(m_peer)->Tell(ApplePeerEventKind::UdpConnected);
}

bool StandInApplePeer::Send(std::string_view framed)
{
    if (!m_heldBy) return StandInRadio::Send(framed);
    // Puts the id before the data as its four raw bytes in the machine's own order; on a
    // little-endian machine, 1 becomes 1, 0, 0, 0. Held data arrives in one piece, unlike that of
    // a linked radio.
    std::string id(reinterpret_cast<const char*>(&m_heldId), 4);
    m_heldBy->Tell(ApplePeerEventKind::JoinHeldData, id + std::string(framed));
    return true;
}

bool StandInApplePeer::SendUnreliable(std::string_view framed)
{
    if (m_peer) static_cast<StandInApplePeer*>(m_peer)->Tell(ApplePeerEventKind::UnreliableData, framed);
    return m_peer;
}

bool StandInApplePeer::AdmitHeld(int id)
{
    for (StandInRadio* radio : all) {
        auto* joiner = static_cast<StandInApplePeer*>(radio);
        if (joiner->m_heldBy != this || joiner->m_heldId != id) continue;
        joiner->m_heldBy = nullptr;
        Meet(*joiner);
        // Only the host is told, as the joiner got its event in Dial.
        Tell(ApplePeerEventKind::TcpConnected, joiner->m_name);
        return true;
    }
    return false;
}

void StandInApplePeer::RefuseHeld(int id, std::string_view framed)
{
    for (StandInRadio* radio : all) {
        auto* joiner = static_cast<StandInApplePeer*>(radio);
        if (joiner->m_heldBy != this || joiner->m_heldId != id) continue;
        joiner->m_heldBy = nullptr;
        // The answer is queued before the loss, so the joiner can read why it was refused.
        joiner->Tell(ApplePeerEventKind::ReliableData, framed);
        joiner->TellLost();
    }
}

void StandInApplePeer::Close()
{
    // A held joiner isn't linked, so Part wouldn't tell the host that it has gone.
    if (StandInApplePeer* host = std::exchange(m_heldBy, nullptr))
        host->Tell(ApplePeerEventKind::JoinHeldClosed, std::to_string(m_heldId));
    StopAdvertising();
    m_isLooking = false;
    Part();
    while (PollEvent()) {
    }
}

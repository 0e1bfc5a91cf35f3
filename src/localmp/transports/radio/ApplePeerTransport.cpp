/*
 * Runs either end of the link between two devices. Tick drives it: events from the device change
 * the state first, then deadlines are checked, and finally the device is told what has changed. A
 * new joiner dials, sends a request over the control connection and opens the one for datagrams
 * after the host's answer; a reconnecting joiner skips the request. On the host, m_held keeps the
 * joiners who wait until they are admitted, refused or gone. Never in m_connectBy or m_dropsAt
 * means that no deadline runs.
 */
#include "localmp/transports/radio/ApplePeerTransport.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/ByteReader.h"
#include "engine/scene/Time.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/transports/LocalJoinWire.h"
#include "localmp/transports/LocalMpInstallId.h"

// Seconds in which the control connection must open after dialing.
constexpr double DialSeconds = 8.0;
// Seconds in which the connection for datagrams must open, after the control connection has opened or the joiner was
// admitted.
constexpr double FightWaySeconds = 3.0;
// Seconds for which a refused joiner's connection stays open, so that the last messages can still
// arrive.
constexpr double FarewellSeconds = 1.0;
// Seconds for which a host that disappeared stays listed, in case it comes back.
constexpr double LostConfirmSeconds = 1.0;
// Seconds in which a waiting joiner must send its request.
constexpr double IdentifySeconds = 5.0;
constexpr int MostDatagramsInFlight = 8;
// Datagrams on this channel show that the link is alive, but aren't passed on.
constexpr uint8_t KeepAliveChannel = 255;
// Joiner 7 gets the request id "ap-7"; HeldId turns it back into the number.
constexpr std::string_view RequestIdPrefix = "ap-";

ApplePeerTransport::ApplePeerTransport(std::unique_ptr<IApplePeerNative> native)
    : RadioTransport(*native), m_native(std::move(native))
{}

ApplePeerTransport::~ApplePeerTransport() { m_native->Close(); }

// --- Finding each other

bool ApplePeerTransport::StartHost(LocalTransportConfig& config)
{
    // Must come first: it clears m_isHosting, and also m_isAdvertising, so that SyncWithDevice
    // sees a change and announces the host with the new settings.
    Disconnect();
    m_config = config;
    m_hostAddress.clear();
    m_isHosting = true;
    m_state.NoteListening();
    // always set, since the device may remember an earlier setting
    m_native->SetQueueJoins(m_queuesJoins = QueueJoinRequests);
    SyncWithDevice();
    return true;
}

void ApplePeerTransport::SyncWithDevice()
{
    // A host is announced unless it has a connected joiner or is still saying farewell to one.
    // Each exchange below stores the wanted state and compares it with the former one, so calling
    // this in every frame reaches the device only on a change.
    bool isFree = m_isHosting && m_dropsAt == Never && !IsIn(BtLinkPhase::Connected);
    if (std::exchange(m_isAdvertising, isFree) != isFree) {
        if (isFree)
            m_native->StartAdvertising(
                ApplePeerServiceIdentity::Compose(m_config.DeviceName, LocalMpInstallId::Value()),
                ApplePeerServiceIdentity::BuildTxt(m_config));
        else
            m_native->StopAdvertising();
    }
    bool queuesJoins = m_isHosting && QueueJoinRequests;
    if (std::exchange(m_queuesJoins, queuesJoins) != queuesJoins) m_native->SetQueueJoins(queuesJoins);
    int hertz = LocalMpQaSwitches::Get().ApplePeerKeepAliveHz;
    if (std::exchange(m_keepAliveHz, hertz) != hertz) m_native->SetKeepAliveHz(hertz);
}

void ApplePeerTransport::StartDiscovery()
{
    // An entry from an earlier search could make a host look complete after just one of its
    // services was found.
    m_directory.Clear();
    m_lost.clear();
    m_isSearching = true;
    BeginSearch();
    m_native->StartBrowsing();
}

void ApplePeerTransport::StopDiscovery()
{
    m_isSearching = false;
    EndSearch();
    m_native->StopBrowsing();
}

void ApplePeerTransport::OnServiceChanged(const std::string& text, bool isThere)
{
    std::vector<std::string> parts = Text::Split(text, "\t");
    if (parts.size() < 2 || (parts[0] != "c" && parts[0] != "f")) return;
    auto service = parts[0] == "c" ? ApplePeerDirectory::Service::Control : ApplePeerDirectory::Service::Fight;
    const std::string& name = parts[1];
    if (!isThere) {
        // The host isn't taken off the list yet; Tick does so when the time is up, unless the host
        // is complete again by then. The loss of its second service returns false and so doesn't
        // extend the time.
        if (m_directory.Remove(service, name)) m_lost[name] = Time::RealSinceStart() + LostConfirmSeconds;
        return;
    }
    // Starts behind "c\t" and so finds the tab that ends the name. The rest is taken whole, since
    // the record contains tabs itself: "c\tAnn\tp=29\ts=x" gives "p=29\ts=x".
    size_t record = text.find('\t', 2);
    std::string_view txt = record == std::string::npos ? "" : std::string_view(text).substr(record + 1);
    std::optional<DiscoveredPeer> host = m_directory.Upsert(service, name, txt);
    if (!host) return;
    m_lost.erase(name);
    ReportHost(*host);
}

bool ApplePeerTransport::Join(const std::string& hostAddress, uint16_t)
{
    if (hostAddress.empty()) return Refuse("join: empty instance name");
    if (m_isHosting) return Refuse("join refused: this device is hosting");
    Disconnect();
    // ends the search, but keeps the list of found hosts, from which hosts that disappear are still removed
    m_isSearching = false;
    m_native->StopBrowsing();
    return Dial(hostAddress, true);
}

bool ApplePeerTransport::TryReconnect() { return CanReconnect() && Dial(std::string(m_hostAddress), false); }

// With asksToJoin, the device opens only the control connection, and OpenFight must follow after
// the admission; without it, the device opens both. The result is true even if the host can't be
// reached, which shows later through an event or when m_connectBy has passed.
bool ApplePeerTransport::Dial(const std::string& instanceName, bool asksToJoin)
{
    m_hostAddress = instanceName;
    m_asksToJoin = asksToJoin;
    m_awaitsAdmission = m_hasControl = false;
    ResetStream();
    m_state.NoteConnecting(instanceName);
    m_connectBy = Time::RealSinceStart() + DialSeconds;
    m_native->Dial(instanceName, !asksToJoin);
    return true;
}

// --- The link comes up

bool ApplePeerTransport::SendBeforeAdmission(const std::string& payload)
{
    return m_native->Send(BtFrame{LocalJoinWire::Channel, true, payload}.Encode());
}

void ApplePeerTransport::OnControlConnected()
{
    // In the phase Connected, a stray event would start the deadline again, and Tick would then
    // drop a working link.
    if (!IsIn(BtLinkPhase::Listening) && !IsIn(BtLinkPhase::Connecting)) return;
    // The host must leave Listening here, because UdpConnected is accepted only while Connecting.
    if (m_isHosting) m_state.NoteConnecting("");
    m_hasControl = true;
    m_connectBy = Time::RealSinceStart() + FightWaySeconds;
    if (m_isHosting) {
        SendBeforeAdmission(LocalJoinWire::BuildAdmitted());
    } else if (std::exchange(m_asksToJoin, false)) {
        // The exchange above lets the request go out once per dial. If it can't be sent, no answer
        // will come, so the second connection is opened at once instead of waiting without a
        // limit.
        m_awaitsAdmission =
            SendBeforeAdmission(LocalJoinWire::BuildRequest({m_joinName, m_joinIcon, LocalOsFamily::Ios}));
        if (m_awaitsAdmission)
            m_connectBy = Never; // no time limit, since the host's player may take any time to answer
        else
            m_native->OpenFight();
    }
}

void ApplePeerTransport::Take(const BtFrame& frame)
{
    if (frame.Channel == LocalJoinWire::Channel) {
        // An admission counts only while one is awaited. The host also sends it to a joiner that
        // reconnects, which never asked and whose second connection the device opens itself.
        if (!LocalJoinWire::IsAdmitted(frame.Payload) || !std::exchange(m_awaitsAdmission, false)) return;
        m_connectBy = Time::RealSinceStart() + FightWaySeconds;
        m_native->OpenFight();
    } else if (frame.Channel == LocalTransportRefusal::Channel) {
        std::optional<std::string> reason = LocalTransportRefusal::TryRead(frame.Channel, frame.Payload);
        if (!reason || m_isHosting) return;
        m_awaitsAdmission = false;
        OnRefusedByHost(*reason);
    } else {
        RadioTransport::Take(frame);
    }
}

// --- The frame

void ApplePeerTransport::Tick()
{
    // Events come before the deadlines, so a connection that opened in time lifts its deadline
    // before it is checked below.
    HandleEvents();
    double now = Time::RealSinceStart();
    TickHeldJoins(now);
    for (auto lost = m_lost.begin(); lost != m_lost.end();) {
        // The name is copied because erasing the entry destroys it. Empty means that the time
        // isn't up yet; the directory accepts no empty names, so the two can't be confused.
        std::string name = now >= lost->second ? lost->first : "";
        lost = name.empty() ? std::next(lost) : m_lost.erase(lost);
        if (!name.empty()) RemoveHost(name);
    }
    if (now >= m_connectBy || now >= m_dropsAt) {
        m_native->DropPeer();
        // If m_dropsAt was set, DropPeerKeepHosting has already ended the link, so the host only
        // has to listen again. Otherwise a connection is late, and LosePeer must clean up.
        bool wasDropped = std::exchange(m_dropsAt, Never) != Never;
        wasDropped ? m_state.NoteListening() : LosePeer(WhatIsLate());
    }
    UpdateLink();
    // Comes last, so that the announcement follows the phase that this frame has led to.
    SyncWithDevice();
}

const char* ApplePeerTransport::WhatIsLate() const
{
    if (m_isHosting) return "joiner's udp path did not come up";
    return m_hasControl ? "udp path did not come up" : "dial timed out";
}

/// The reason why the device has refused something; absent if it agreed. The outcome is "1" if the device agreed,
/// otherwise "0", which a tab and the reason may follow.
static std::optional<std::string> RefusalIn(const std::string& outcome)
{
    if (outcome == "1") return std::nullopt;
    if (outcome.empty()) return "no outcome";
    if (outcome[0] != '0') return "unparseable outcome: " + outcome;
    size_t tab = outcome.find('\t');
    // "0\tdenied" gives "denied"; both "0" and "0\t" give "refused".
    return tab == std::string::npos || tab + 1 == outcome.size() ? "refused" : outcome.substr(tab + 1);
}

void ApplePeerTransport::HandleEvent(const RadioEvent& event)
{
    const std::string& text = event.text;
    switch (static_cast<ApplePeerEventKind>(event.kind)) {
    case ApplePeerEventKind::ReliableData:
        return m_reader.Append(text);
    case ApplePeerEventKind::UnreliableData:
        return HandleDatagram(text);
    case ApplePeerEventKind::PeerFound:
    case ApplePeerEventKind::PeerLost:
        return OnServiceChanged(text, event.kind == static_cast<uint8_t>(ApplePeerEventKind::PeerFound));
    case ApplePeerEventKind::Advertising:
        if (std::optional<std::string> refusal = RefusalIn(text)) StopHosting(*refusal);
        return;
    case ApplePeerEventKind::Browsing:
        if (std::optional<std::string> refusal = RefusalIn(text)) {
            StopDiscovery();
            OnTransportError("browse refused: " + *refusal);
        }
        return;
    case ApplePeerEventKind::TcpConnected:
        return OnControlConnected();
    case ApplePeerEventKind::UdpConnected:
        // The link counts as connected only from here on, not when the control connection opens;
        // in other phases the event is ignored.
        if (!IsIn(BtLinkPhase::Connecting)) return;
        m_connectBy = Never;
        m_state.NoteConnected(text);
        return OnConnected();
    case ApplePeerEventKind::Disconnected:
        ReadStream(); // reads what arrived before the disconnection
        return LosePeer(text);
    case ApplePeerEventKind::Error:
        return OnTransportError(text);
    case ApplePeerEventKind::SendCompleted:
        return;
    case ApplePeerEventKind::JoinHeld:
        if (std::optional<int> id = Text::ToInt(text.substr(0, text.find('\t')))) {
            // The entry is made even when not hosting, since RefuseHeld answers only joiners that
            // it finds in m_held.
            m_held[*id] = {Time::RealSinceStart(), {}};
            if (!m_isHosting) RefuseHeld(*id, LocalTransportRefusal::HostBusy);
        }
        return;
    case ApplePeerEventKind::JoinHeldData:
        return OnHeldData(text);
    case ApplePeerEventKind::JoinHeldClosed:
        return OnHeldClosed(Text::ToInt(text.substr(0, text.find('\t'))).value_or(-1));
    }
}

void ApplePeerTransport::HandleDatagram(const std::string& datagram)
{
    // A new reader for each datagram keeps the remains of a damaged one from spoiling the next.
    BtFrameReader reader; // each datagram contains exactly one BtFrame
    reader.Append(datagram);
    std::optional<BtFrame> frame = reader.TryRead();
    if (!frame || reader.BufferedBytes() > 0 || !IsIn(BtLinkPhase::Connected)) return;
    // Noted before the channel is checked, so that keep-alive datagrams count as well.
    m_state.NotePacketReceived(Time::RealSinceStart());
    if (frame->Channel != KeepAliveChannel) OnUnreliableReceived(frame->Channel, frame->Payload);
}

/// Ends hosting, because other devices can't find this one.
void ApplePeerTransport::StopHosting(const std::string& why)
{
    // If hosting is over already, the refusal is only reported and the state stays as it is.
    if (!std::exchange(m_isHosting, false)) return OnTransportError("advertise: " + why);
    ResetStream();
    m_connectBy = m_dropsAt = Never;
    m_state.NoteEnded(why, BtLinkPhase::Failed);
    OnTransportError("advertise refused: " + why);
    OnDisconnected();
}

void ApplePeerTransport::SendUnreliable(uint8_t channel, std::string_view payload)
{
    // Nothing is queued here: a datagram that is too long, has no link or would be the ninth in
    // flight is dropped and counted.
    bool fits = payload.size() <= LocalMpNetConstants::MaxPayloadBytes && IsIn(BtLinkPhase::Connected) &&
                m_native->InFlightUnreliable() < MostDatagramsInFlight;
    m_sendsDropped += !fits || !m_native->SendUnreliable(BtFrame{channel, false, std::string(payload)}.Encode());
}

// --- Its end

void ApplePeerTransport::LosePeer(const std::string& why)
{
    if (IsIn(BtLinkPhase::Idle) || IsIn(BtLinkPhase::Failed)) return; // the link is over already
    // Both values must be read before the phase changes below. A host whose control connection
    // never opened is taken off the joiner's list. A hosting device reports a loss only if the
    // joiner had been connected, as OnConnected wasn't called for it before.
    bool hasNotAnswered = IsIn(BtLinkPhase::Connecting) && !m_isHosting && !m_hasControl;
    bool wasHeard = !m_isHosting || IsIn(BtLinkPhase::Connected);
    ResetStream();
    m_connectBy = Never;
    m_awaitsAdmission = false;
    m_isHosting ? m_state.NoteListening() : m_state.NoteEnded(why);
    if (hasNotAnswered) RemoveHost(m_hostAddress);
    if (wasHeard) OnDisconnected();
    if (!m_isHosting && !m_isSearching) StartDiscovery(); // the joiner looks for a host again
}

void ApplePeerTransport::Disconnect()
{
    // Must come before Close, or the messages that still wait would be lost.
    FlushSends();
    m_native->Close(); // data that was handed over before is still sent
    // Since these flags are cleared here, the next SyncWithDevice sees no change and doesn't tell
    // the closed device to stop announcing.
    m_isHosting = m_isAdvertising = m_queuesJoins = m_asksToJoin = m_awaitsAdmission = false;
    m_connectBy = m_dropsAt = Never;
    m_held.clear();
    ResetStream();
    m_state.NoteEnded("disconnected locally");
}

bool ApplePeerTransport::DropPeerKeepHosting()
{
    FlushSends();
    // Without a joiner there is nothing to drop, and the result just tells whether this device is
    // hosting.
    if (!m_isHosting || IsIn(BtLinkPhase::Listening)) return m_isHosting;
    // The connection stays open until Tick finds this time passed; SyncWithDevice keeps the host
    // unannounced meanwhile.
    m_dropsAt = Time::RealSinceStart() + FarewellSeconds;
    m_state.NoteEnded("refused the joiner");
    return true;
}

// --- Those who wait at the door

void ApplePeerTransport::OnHeldData(const std::string& text)
{
    ByteReader bytes(text);
    int id = bytes.Read<int32_t>();
    auto held = m_held.find(id);
    if (held == m_held.end() || held->second.isListed) return;
    // The reader is kept with the joiner, because a request may arrive in several pieces.
    BtFrameReader& reader = held->second.reader;
    reader.Append(bytes.Rest());
    while (std::optional<BtFrame> frame = reader.TryRead()) {
        std::optional<LocalJoinWire::Request> asked = LocalJoinWire::TryReadRequest(frame->Payload);
        if (frame->Channel != LocalJoinWire::Channel || !asked) continue;
        // From now on, further data from this joiner is ignored, so it can't be listed twice, and
        // TickHeldJoins no longer refuses it for silence.
        held->second.isListed = true;
        return OnJoinRequestQueued(
            {std::string(RequestIdPrefix) + std::to_string(id), asked->displayName, asked->profileIcon, asked->os});
    }
    // Data that can't be read as frames leads to a refusal at once, without waiting for
    // IdentifySeconds.
    if (!reader.FailureReason().empty()) RefuseHeld(id, LocalTransportRefusal::HostBusy);
}

void ApplePeerTransport::OnHeldClosed(int id)
{
    auto held = m_held.find(id);
    if (held == m_held.end()) return;
    bool wasListed = held->second.isListed;
    m_held.erase(held);
    // A joiner that left before its request was read was never reported, so there is nothing to
    // withdraw.
    if (wasListed) OnJoinRequestWithdrawn(std::string(RequestIdPrefix) + std::to_string(id));
}

void ApplePeerTransport::TickHeldJoins(double now)
{
    // The numbers are collected first, because RefuseHeld erases from m_held and would disturb the
    // loop over it.
    std::vector<int> mute;
    for (const auto& [id, held] : m_held)
        if (!held.isListed && now - held.since >= IdentifySeconds) mute.push_back(id);
    for (int id : mute) RefuseHeld(id, LocalTransportRefusal::HostBusy);
}

void ApplePeerTransport::RefuseHeld(int id, std::string_view reason)
{
    // Erasing also checks that the joiner still waits: one that has left, was admitted or was
    // refused before gets no further answer.
    if (m_held.erase(id) == 0) return;
    BtFrame refusal{LocalTransportRefusal::Channel, true, LocalTransportRefusal::BuildPayload(reason)};
    m_native->RefuseHeld(id, refusal.Encode());
}

static int HeldId(const std::string& requestId)
{
    // "ap-7" gives 7; another prefix or an unreadable number gives -1.
    if (!requestId.starts_with(RequestIdPrefix)) return -1;
    return Text::ToInt(requestId.substr(RequestIdPrefix.size())).value_or(-1);
}

bool ApplePeerTransport::AdmitJoinRequest(const std::string& requestId)
{
    auto held = m_held.find(HeldId(requestId));
    // False also if the joiner left while the player was deciding.
    if (held == m_held.end() || !held->second.isListed) return false;
    int id = held->first;
    // Erased before the device is asked, so that a later refusal or closing no longer concerns
    // this joiner.
    m_held.erase(held);
    return m_native->AdmitHeld(id);
}

void ApplePeerTransport::RefuseJoinRequest(const std::string& requestId, const std::string& reason)
{
    RefuseHeld(HeldId(requestId), reason);
}

void ApplePeerTransport::SetJoinIdentity(const std::string& displayName, const std::string& profileIcon)
{
    // Read when the control connection opens, so a change after that reaches the host only with
    // the next request.
    m_joinName = displayName;
    m_joinIcon = profileIcon;
}

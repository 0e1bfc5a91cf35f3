/*
 * Turns the events and the byte stream of a radio into messages, and keeps outgoing messages in a
 * queue until they are written. UpdateLink does the work of a frame: it hands over what has
 * arrived, ends the link if the stream is broken or the send queue has overflowed, then sends what
 * waits and repeats the hosts that were found. Derived classes supply HandleEvent, and keep the
 * list of hosts up to date through ReportHost and RemoveHost.
 */
#include "localmp/transports/radio/RadioTransport.h"

#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <algorithm>

constexpr double OfferSeconds = 1.0;

std::optional<RadioEvent> RadioEvent::Read(std::string_view record)
{
    // The first byte is the kind of the event and the rest is its text, so a record of one byte
    // has an empty text.
    if (record.empty()) return std::nullopt;
    return RadioEvent{static_cast<uint8_t>(record[0]), std::string(record.substr(1))};
}

bool RadioTransport::Refuse(const std::string& why)
{
    OnTransportError(why);
    return false;
}

void RadioTransport::HandleEvents()
{
    while (std::optional<std::string> record = m_native.PollEvent())
        if (std::optional<RadioEvent> event = RadioEvent::Read(*record)) HandleEvent(*event);
}

void RadioTransport::Send(uint8_t channel, std::string_view payload, bool isReliable)
{
    bool fits = payload.size() <= LocalMpNetConstants::MaxPayloadBytes;
    if (!fits) OnTransportError("Payload exceeds MaxPayloadBytes");
    // A message that is too long is reported and counted, while one sent without a link is only
    // counted.
    if (fits && IsIn(BtLinkPhase::Connected))
        m_send.Enqueue({channel, isReliable, std::string(payload)});
    else
        ++m_sendsDropped;
}

void RadioTransport::FlushSends()
{
    while (std::optional<BtFrame> frame = m_send.TryDequeue()) m_native.Send(frame->Encode());
}

void RadioTransport::ResetStream()
{
    m_reader.Reset();
    m_send.Reset();
}

void RadioTransport::ReadStream()
{
    std::vector<BtFrame> frames;
    while (std::optional<BtFrame> frame = m_reader.TryRead()) {
        m_state.NotePacketReceived(Time::RealSinceStart());
        frames.push_back(std::move(*frame));
    }
    size_t came = frames.size();
    // The batch is read completely before it is filtered. If 5 frames came and 3 are left,
    // m_oldNews grows by 2.
    frames = WithoutOldNews(std::move(frames));
    m_oldNews += came - frames.size();
    for (const BtFrame& frame : frames)
        if (!IsIn(BtLinkPhase::Idle)) Take(frame); // a handler may have ended the link
}

void RadioTransport::UpdateLink()
{
    ReadStream();
    // Checked after reading, so that messages completed before the stream broke are still
    // delivered.
    if (!m_reader.FailureReason().empty())
        FailLink(std::string(m_reader.FailureReason()));
    else if (m_send.Overflowed())
        FailLink("reliable queue hit 256 frames - peer is not draining the link");
    FlushSends();
    ReportHostsAgain();
}

void RadioTransport::Take(const BtFrame& frame)
{
    (frame.Reliable ? OnReliableReceived : OnUnreliableReceived)(frame.Channel, frame.Payload);
}

void RadioTransport::FailLink(const std::string& why)
{
    // The link is closed, emptied and marked as failed before the handlers run, so that they see
    // its final state.
    m_native.Close();
    ResetStream();
    m_state.NoteEnded(why, BtLinkPhase::Failed);
    OnTransportError(why);
    OnDisconnected();
}

// --- Hosts that were found

void RadioTransport::BeginSearch()
{
    m_found.clear();
    m_nextOfferAt = Time::RealSinceStart() + OfferSeconds;
}

void RadioTransport::ReportHost(DiscoveredPeer host)
{
    host.TransportKind = Kind();
    host.IsHost = true;
    host.LastSeenRealtime = Time::RealSinceStart();
    std::erase_if(m_found, [&](const DiscoveredPeer& other) { return other.HostAddress == host.HostAddress; });
    m_found.push_back(host);
    OnPeerDiscovered(host);
}

void RadioTransport::ReportHostsAgain()
{
    double now = Time::RealSinceStart();
    if (now < m_nextOfferAt) return;
    m_nextOfferAt = now + OfferSeconds;
    // Goes through a copy, because ReportHost erases and appends entries of m_found.
    for (const DiscoveredPeer& host : std::vector(m_found)) ReportHost(host);
}

void RadioTransport::RemoveHost(const std::string& hostAddress)
{
    auto gone = std::ranges::find(m_found, hostAddress, &DiscoveredPeer::HostAddress);
    if (gone == m_found.end()) return;
    // Copied before the entry is erased, since the event still needs its session and address.
    const DiscoveredPeer host = *gone;
    m_found.erase(gone);
    OnPeerWithdrawn({host.SessionId, host.HostAddress});
}

// --- How it is

float RadioTransport::SecondsSincePeerPacket() const { return m_state.SecondsSincePeerPacket(Time::RealSinceStart()); }

std::string RadioTransport::DescribeLink() const
{
    const char* role = m_isHosting ? "host" : CanReconnect() ? "joiner" : "idle";
    return m_state.Describe(Time::RealSinceStart()) +
           Text::Format(" transport={0} role={1} pending={2} dropped={3} replaced={4} staleDropped={5} buffered={6}",
                        Text::ToLower(EnumText(Kind())), role, m_send.Pending(), SendsDropped(), m_send.Replaced(),
                        m_oldNews, m_reader.BufferedBytes());
}

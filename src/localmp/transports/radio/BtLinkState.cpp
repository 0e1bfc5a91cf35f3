/*
 * Keeps a radio link's phase, latest error and packet times as they are reported, and derives from
 * them whether the peer is reachable and a line for logs. The caller passes the time in seconds,
 * so all calls must use the same clock. A negative m_lastPacketAt means that nothing has arrived
 * since NoteConnected last reset the state.
 */
#include "localmp/transports/radio/BtLinkState.h"

#include "engine/base/EnumTable.h"
#include "engine/data/Text.h"

#include <algorithm>

constexpr double FatalErrorSilenceSeconds = 3.0;

const EnumTable& NamesOf(BtLinkPhase)
{
    static const EnumTable names{{"Idle", 0}, {"Listening", 1}, {"Connecting", 2}, {"Connected", 3}, {"Failed", 4}};
    return names;
}

void BtLinkState::SetPhase(BtLinkPhase phase)
{
    Phase = phase;
    LastError.clear();
}

void BtLinkState::NoteConnecting(const std::string& peerAddress)
{
    SetPhase(BtLinkPhase::Connecting);
    PeerAddress = peerAddress;
}

void BtLinkState::NoteConnected(const std::string& peerAddress)
{
    // Copied before the reset, which clears PeerAddress; `peerAddress` may even refer to that
    // member.
    std::string address = peerAddress.empty() ? PeerAddress : peerAddress;
    *this = {};
    SetPhase(BtLinkPhase::Connected);
    PeerAddress = address;
}

void BtLinkState::NoteEnded(const std::string& reason, BtLinkPhase phase)
{
    Phase = phase;
    LastError = reason;
}

void BtLinkState::NotePacketReceived(double now)
{
    // The first packet has no gap before it. Later gaps fill a ring of 256, so the 257th
    // overwrites the first.
    if (m_lastPacketAt >= 0.0)
        m_gapsMs[m_gapCount++ % m_gapsMs.size()] = static_cast<float>(1000.0 * (now - m_lastPacketAt));
    m_lastPacketAt = now;
}

void BtLinkState::NoteWriteFailed(const std::string& reason, double now)
{
    LastError = reason;
    // After a packet at 10.0, a failure at 12.9 is transient and one at 13.0 is fatal. A fatal one
    // keeps PeerReachable false until the next NoteConnected, even if packets arrive again.
    bool isFatal = m_lastPacketAt < 0.0 || now - m_lastPacketAt >= FatalErrorSilenceSeconds;
    m_hasWriteFailed |= isFatal;
    m_transientErrors += !isFatal;
}

float BtLinkState::SecondsSincePeerPacket(double now) const
{
    return m_lastPacketAt < 0.0 ? -1.0f : static_cast<float>(now - m_lastPacketAt);
}

float BtLinkState::GapPercentileMs(size_t percentile) const
{
    std::vector<float> gaps(m_gapsMs.begin(), m_gapsMs.begin() + std::min(m_gapCount, m_gapsMs.size()));
    if (gaps.empty()) return 0.0f;
    std::ranges::sort(gaps);
    // Takes the nearest rank, rounded up: of 10 gaps, p95 gives (950 + 99) / 100 = 10, so index 9.
    // `percentile` must be from 1 to 100.
    return gaps[(percentile * gaps.size() + 99) / 100 - 1];
}

std::string BtLinkState::Describe(double now) const
{
    std::string silence = m_lastPacketAt < 0.0 ? "never" : Text::Format("{0:0.00}s", SecondsSincePeerPacket(now));
    return Text::Format("bt phase={0} peer={1} reachable={2} silence={3} ", Phase,
                        PeerAddress.empty() ? "-" : PeerAddress, PeerReachable(), silence) +
           Text::Format("gapMs(p50={0:0} p95={1:0} p99={2:0} max={3:0} n={4}) transient={5} err={6}",
                        GapPercentileMs(50), GapPercentileMs(95), GapPercentileMs(99), GapPercentileMs(100),
                        std::min(m_gapCount, m_gapsMs.size()), m_transientErrors, LastError.empty() ? "-" : LastError);
}

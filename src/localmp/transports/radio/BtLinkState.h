// The state of a radio link, and when data has arrived.
#pragma once

#include <array>
#include <cstdint>
#include <string>

enum class BtLinkPhase : uint8_t
{
    Idle,
    Listening,
    Connecting,
    Connected,
    Failed
};

class BtLinkState
{
public:
    BtLinkPhase Phase = BtLinkPhase::Idle;
    std::string PeerAddress;
    std::string LastError;

    void NoteListening() { SetPhase(BtLinkPhase::Listening); }
    void NoteConnecting(const std::string& peerAddress);
    // Notes that the link exists. `peerAddress` may be empty if this device has called the other one, whose address is
    // then known.
    void NoteConnected(const std::string& peerAddress);
    void NoteEnded(const std::string& reason, BtLinkPhase phase = BtLinkPhase::Idle);
    void NotePacketReceived(double now);
    /// Notes that a message couldn't be sent. The link only counts as lost if nothing has arrived for a while, since
    /// radios fail briefly now and then.
    void NoteWriteFailed(const std::string& reason, double now);

    bool PeerReachable() const { return Phase == BtLinkPhase::Connected && !m_hasWriteFailed; }
    /// Seconds since the latest packet; -1 if nothing has arrived on this connection.
    float SecondsSincePeerPacket(double now) const;
    /// A description for logs, including the gaps between packets.
    std::string Describe(double now) const;

private:
    void SetPhase(BtLinkPhase phase);
    float GapPercentileMs(size_t percentile) const;

    bool m_hasWriteFailed = false;
    int m_transientErrors = 0;
    double m_lastPacketAt = -1.0;
    std::array<float, 256> m_gapsMs{}; // the latest times between two packets, in milliseconds
    size_t m_gapCount = 0;
};

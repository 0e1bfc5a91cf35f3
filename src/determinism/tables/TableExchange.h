// Before a round in lockstep, both devices need the same motion tables for both fighters. Each device sends the tables
// of its own fighter and receives those of the other. If tables don't arrive in time, this device makes them from the
// clips.
#pragma once

#include "determinism/tables/TableLink.h"
#include "determinism/tables/TableReceiver.h"
#include "determinism/tables/TableSender.h"
#include "engine/base/Event.h"

#include <span>

class TableRoad;

class TableExchange
{
public:
    explicit TableExchange(TableRoad& road);

    /// Called once a frame. `jobs` are the clips of both fighters. The tables of the first `handled` ones exist
    /// already.
    void Tick(std::span<const BakeJob> jobs, size_t handled);
    /// Whether the other device sends the tables of this clip.
    bool Skips(const BakeJob& job) const { return job.Seat != m_seat; }
    bool IsDone() const
    {
        return m_receivedAt >= 0.0 && m_receiver.IsDone() && m_isPeerDone && m_doneBursts == 0 && !HasBakes();
    }
    bool HasBakes() const { return m_receiver.HasBakes(); }
    std::string Describe() const;

private:
    void OnPacket(const std::vector<uint8_t>& bytes);
    bool Read(const TableLink::Packet& packet);
    bool OnDone(ByteReader done);
    void Advance(std::span<const BakeJob> jobs, size_t handled);
    void OfferOwn(std::span<const BakeJob> jobs, size_t handled);
    void Offer(const BakeJob& job);
    void LimitWaiting();
    int SendReports();
    int SendDone();
    void RepeatDoneMessage();
    void GiveUp(const std::string& why);
    void MarkMoment(double& moment) const;

    int m_seat; // number of this device's fighter; the host's fighter is number 1
    bool m_isReliable;
    TableLink m_link;
    TableSender m_sender;
    TableReceiver m_receiver;
    Connection m_packets;

    // number of clips that were handled so far: if they belong to this device's fighter, their tables were offered to
    // the other device
    size_t m_offered = 0;
    bool m_isPeerDone = false;
    int m_doneBursts = 0; // how many more times the message "done" is sent, once in each frame
    bool m_hasGivenUp = false;
    bool m_isNoted = false;
    int m_lastFrame = -1;
    double m_lastManifest = -100.0, m_lastWant = -100.0;

    // Seconds from the start of the exchange until each of these events; -1 before it.
    double m_ownBakedAt = -1.0, m_listSettledAt = -1.0, m_firstDataAt = -1.0, m_receivedAt = -1.0, m_peerDoneAt = -1.0;
    double m_doneAt = -1.0;
    int m_noKey = 0; // number of clips of unknown origin, for which there is no name that both devices know
    int m_bad = 0;   // number of invalid messages
    std::string m_notes;
};

// Sends this device's motion tables to the other one: lists them, sends those that the other device asks for, and
// repeats lost packets. Never sends more at once than the connection can take.
#pragma once

#include "determinism/tables/MotionTable.h"

#include <memory>
#include <optional>
#include <set>
#include <string_view>

class ByteReader;
class TableLink;

class TableSender
{
public:
    /// `window` is the number of packets that may be on their way at a time.
    TableSender(int window, bool isLinkReliable) : m_window(window), m_isLinkReliable(isLinkReliable) {}

    /// Adds a table to this device's list. Two clips may have the same table.
    void Offer(const std::string& key, std::shared_ptr<const MotionTable> table);
    /// Called when all tables were offered.
    void EndOffers() { m_isFinal = true; }
    bool IsFinal() const { return m_isFinal; }
    size_t Count() const { return m_tables.size(); }
    /// Returns a hash of all offered tables; 0 while more may be added.
    uint64_t ListHash() const;

    /// Whether the other device must still be told of some tables, or that there are no more.
    bool HasNews() const { return m_peerKnown < m_tables.size() || (m_isFinal && !m_peerKnowsTotal); }
    int SendManifest(TableLink& link) const;
    int SendData(TableLink& link, double now);
    /// Reads which tables the other device needs. Returns false if the message is invalid.
    [[nodiscard]] bool OnWant(ByteReader want, double now);
    /// Called when the other device needs nothing more.
    void OnDone();

    struct Counts
    {
        int firstChunks = 0, repairs = 0, tailRepairs = 0;
        double stallMs = 0.0; // milliseconds spent waiting because too many packets were on their way
    };
    const Counts& GetCounts() const { return m_counts; }
    int Window() const { return m_window; }

private:
    struct Chunk
    {
        // number of the packet in which this piece of the table was sent last; 0: not sent yet
        int64_t lastSequence = 0;
        double sentAt = 0.0;
        bool isLost = false;
    };
    struct Table
    {
        uint64_t keyHash, contentHash;
        std::string key;
        std::shared_ptr<const MotionTable> table;
        std::string bytes; // the table as bytes; empty until the other device asks for it
        bool isEncoding = false;
        bool isWanted = false;
        std::vector<Chunk> chunks;
        size_t nextUnsent = 0;

        bool IsAllSent() const { return !chunks.empty() && nextUnsent >= chunks.size(); }
        std::optional<size_t> NextChunk() const; // returns the piece that is sent next; absent if there is none
    };
    /// What the other device lacks of a table: one bit for each piece, set if the piece hasn't arrived there. Absent if
    /// no piece has arrived.
    using Gaps = std::optional<std::string_view>;

    static void EncodeLater(const std::shared_ptr<Table>& table);
    void MarkOvertaken(Table& table, const Gaps& gaps) const;
    void TailRepair(const std::vector<Gaps>& gaps, double now);
    /// Whether so many packets are unanswered that no further one may be sent.
    bool IsWindowFull() const { return m_nextSequence - 1 - m_peerSequence >= m_window; }
    void GiveUpUnanswered(double now);
    bool SendChunk(TableLink& link, Table& table, size_t index, double now);
    void Refill(double now);

    std::vector<std::shared_ptr<Table>> m_tables; // this device's tables; messages name a table by its index here
    std::set<uint64_t> m_offered;
    bool m_isFinal = false;

    size_t m_peerKnown = 0; // how many tables of the list the other device knows already
    bool m_peerKnowsTotal = false;
    bool m_isAsked = false;
    bool m_isDone = false;

    int m_window;
    bool m_isLinkReliable;
    int64_t m_nextSequence = 1;
    int64_t m_peerSequence = 0; // the highest number of a packet that has reached the other device
    size_t m_cursor = 0;
    double m_budget = 0.0; // bytes that may be sent now
    double m_budgetAt = -1.0;
    double m_stallSince = -1.0;
    Counts m_counts;
};

// The receiving half of the exchange of motion tables: gets every table of the peer's fighter. Tables that are on the
// disk aren't requested, and those that the peer lacks are baked.
#pragma once

#include "determinism/tables/BakeJob.h"
#include "determinism/tables/MotionTable.h"

#include <set>
#include <unordered_map>

class ByteReader;
class TableLink;

class TableReceiver
{
public:
    /// Sets the clips that need tables, once the peer's fighter is known.
    void Expect(std::vector<BakeJob> jobs);
    bool IsExpecting() const { return m_isExpecting; }

    // Reads a part of the peer's list. Returns false if the message is invalid.
    [[nodiscard]] bool OnManifest(ByteReader manifest);
    [[nodiscard]] bool OnData(ByteReader data, double now);
    /// Checks the tables that the peer has newly listed, for a few milliseconds.
    void SettleListed();
    /// A hash of the peer's whole list as received; 0 until it is complete.
    uint64_t ListHash() const;
    /// Drops the received list, which differs from the peer's, so that it is sent again.
    void ForgetList();
    int SendWant(TableLink& link) const;

    bool HasNews() const { return m_hasNews; } // there are changes that the peer must hear of
    /// Number of tables in the peer's list; -1 while the peer may still add to it.
    int Total() const { return m_total; }
    bool IsListSettled() const { return m_isListSettled; }
    bool IsReceiving() const { return m_settled > 0 && !m_isDone; }
    /// Whether every table has arrived or will be baked.
    bool IsDone() const { return m_isDone; }

    /// Stops waiting: missing tables are baked.
    void GiveUp();
    bool HasBakes() const { return m_nextBake < m_toBake.size(); }
    /// Bakes missing tables for a few milliseconds.
    void RunFallbackBakes();

    struct Counts
    {
        int matchedLocal = 0, received = 0, bad = 0, unknown = 0, unlisted = 0, fallbackBakes = 0, dupChunks = 0;
        double maxGapMs = 0.0; // longest time between two pieces of data
    };
    const Counts& GetCounts() const { return m_counts; }

private:
    struct Target // a table that this device needs
    {
        BakeJob job;
        TableKind kind;
        int variant;
        std::string key;

        std::shared_ptr<MotionTable> MakeTable() const; // creates an empty table
    };
    using Targets = std::vector<Target>; // clips that share one table
    struct Table                         // a table in the peer's list
    {
        bool isKnown = false;
        bool isDone = false;
        bool isWanted = false;
        uint64_t keyHash = 0, contentHash = 0;
        std::vector<std::string> chunks;
        size_t chunkCount = 0; // chunks that have arrived
    };

    void AddTarget(Target target);
    static std::shared_ptr<const MotionTable> Local(const Target& target);
    const Targets* TargetsOf(const Table& table) const;
    void Settle(Table& table);
    void SettleRest();
    void Assemble(Table& table);
    static void Install(const Targets& targets, const std::shared_ptr<const MotionTable>& received);
    void CheckReceiveDone();

    std::vector<BakeJob> m_jobs;
    bool m_isExpecting = false;
    std::unordered_map<uint64_t, Targets> m_targets; // the needed tables, by the hash of their key
    std::set<std::shared_ptr<Clip>> m_listed;        // clips for which the peer has tables
    std::set<uint64_t> m_listedKeys;

    std::vector<Table> m_tables; // the peer's list; messages name a table by its index
    size_t m_settled = 0;        // number of the peer's listed tables that have been checked
    bool m_hasNews = false;
    int m_total = -1;
    bool m_isListSettled = false;
    bool m_isDone = false;
    uint32_t m_lastSequence = 0;
    double m_lastDataAt = -1.0;

    std::vector<BakeJob> m_toBake;
    size_t m_nextBake = 0;
    Counts m_counts;
};

// Gets every motion table of the other device's fighter. Tables that are on this device's disk aren't requested. Those
// that the other device doesn't have are made from the clips.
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
    /// Sets the clips of the other device's fighter, for which tables are needed.
    void Expect(std::vector<BakeJob> jobs);
    bool IsExpecting() const { return m_isExpecting; }

    // Reads a part of the other device's list of tables. Returns false if the message is invalid.
    [[nodiscard]] bool OnManifest(ByteReader manifest);
    [[nodiscard]] bool OnData(ByteReader data, double now);
    /// Checks which of the newly listed tables this device has already. Works for a few milliseconds at a time.
    void SettleListed();
    /// Returns a hash of the other device's list as it has arrived here; 0 until the list is complete.
    uint64_t ListHash() const;
    /// Called if the list has arrived with an error: removes it, so that it is sent again.
    void ForgetList();
    int SendWant(TableLink& link) const;

    bool HasNews() const { return m_hasNews; } // whether the other device must be told what has arrived
    /// Returns the number of tables in the other device's list; -1 while that device may still add to it.
    int Total() const { return m_total; }
    bool IsListSettled() const { return m_isListSettled; }
    bool IsReceiving() const { return m_settled > 0 && !m_isDone; }
    /// Whether every table has arrived, or will be made by this device.
    bool IsDone() const { return m_isDone; }

    /// Stops waiting for tables: this device makes those that are missing.
    void GiveUp();
    bool HasBakes() const { return m_nextBake < m_toBake.size(); }
    /// Makes missing tables from their clips. Works for a few milliseconds at a time.
    void RunFallbackBakes();

    struct Counts
    {
        int matchedLocal = 0, received = 0, bad = 0, unknown = 0, unlisted = 0, fallbackBakes = 0, dupChunks = 0;
        double maxGapMs = 0.0; // longest time between two pieces of data
    };
    const Counts& GetCounts() const { return m_counts; }

private:
    struct Target // a clip for which this device needs a table
    {
        BakeJob job;
        TableKind kind;
        int variant;
        std::string key;

        std::shared_ptr<MotionTable> MakeTable() const; // creates an empty table
    };
    using Targets = std::vector<Target>; // clips that share one table
    struct Table                         // a table in the other device's list
    {
        bool isKnown = false;
        bool isDone = false;
        bool isWanted = false;
        uint64_t keyHash = 0, contentHash = 0;
        std::vector<std::string> chunks;
        size_t chunkCount = 0; // how many pieces of the table have arrived
    };

    void AddTarget(Target target);
    static std::shared_ptr<const MotionTable> Local(const Target& target);
    const Targets* TargetsOf(const Table& table) const;
    void CheckWhetherNeeded(Table& table);
    void SettleRest();
    void Assemble(Table& table);
    static void Install(const Targets& targets, const std::shared_ptr<const MotionTable>& received);
    void CheckReceiveDone();

    std::vector<BakeJob> m_jobs;
    bool m_isExpecting = false;
    std::unordered_map<uint64_t, Targets> m_targets; // the needed tables, by the hash of their key
    std::set<std::shared_ptr<Clip>> m_listed;        // clips of which the other device has the tables
    std::set<uint64_t> m_listedKeys;

    std::vector<Table> m_tables; // the other device's list; messages name a table by its index here
    size_t m_settled = 0;        // how many tables of the other device's list were checked so far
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

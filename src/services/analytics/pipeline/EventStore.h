// Events on their way to the analytics service, in one SQLite file: they outlive the game until the service has taken
// them. What is being sent belongs to a batch, which keeps its id when the game ends in between.
//
// From any thread. Failures are the caller's to judge, and change nothing.
#pragma once

#include "engine/data/Sqlite.h"

#include <atomic>
#include <mutex>
#include <span>

struct EventRecord
{
    int64_t Seq = 0; // given by the store; events are sent in this order
    std::string EventId;
    std::string SessionId;
    std::string Name;
    std::string Timestamp;   // local: "20240302140509007"
    std::string TimestampTZ; // "2024-03-02T14:05:09.007+01:00"
    std::string TimezoneId;
    std::string PayloadJson;
};

struct EventBatch
{
    std::string id;
    std::vector<EventRecord> events;
};

class EventStore
{
public:
    /// A damaged file is put aside, and a new one begins.
    static Result<std::unique_ptr<EventStore>> Open(const std::string& path, int64_t mostBytes);

    /// All of them or none. Where the file is full the oldest ones go that nobody is sending; returns their number.
    Result<int> Insert(std::span<const EventRecord> events);
    /// How many wait to be sent, without waiting for the file.
    int PendingCount() const { return m_pending; }

    /// The oldest ones, which belong to a new batch from now on; none when nothing waits.
    Result<EventBatch> LeaseBatch(int most);
    /// What was being sent when the game ended.
    Result<std::vector<EventBatch>> ReadInflight();

    /// The service has them.
    Result<void> ConfirmBatch(const std::string& id);
    /// The batch's events go out again later, in another batch.
    Result<void> ReleaseBatchToPending(const std::string& id);
    /// The service won't ever take them. They are kept for as long as there is room.
    Result<void> QuarantineBatch(const std::string& id);
    Result<void> PurgeAll();

private:
    EventStore(Sqlite database, int64_t mostBytes) : m_database(std::move(database)), m_mostBytes(mostBytes) {}
    bool IsDamaged();
    Result<void> MakeTables();
    void CountPending();
    bool Commit(Sqlite::Transaction& step);
    Result<int> MakeRoomFor(size_t incoming);
    int64_t Number(std::string_view question);
    Result<void> RunAll(std::initializer_list<std::pair<std::string_view, std::vector<Sqlite::Value>>> statements);

    std::mutex m_lock;
    Sqlite m_database;
    const int64_t m_mostBytes;
    std::atomic<int> m_pending = 0;
};

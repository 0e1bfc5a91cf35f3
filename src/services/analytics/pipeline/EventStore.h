// Events that wait for the analytics service, in an SQLite file: they are kept when the game ends, until the service
// has received them. Events that are being sent belong to a batch, which keeps its id if the game ends meanwhile.
//
// May be used from any thread. A failed call changes nothing, and the caller decides what to do.
#pragma once

#include "engine/data/Sqlite.h"

#include <atomic>
#include <mutex>
#include <span>

struct EventRecord
{
    int64_t Seq = 0; // assigned by the store; events are sent in this order
    std::string EventId;
    std::string SessionId;
    std::string Name;
    std::string Timestamp;   // the device's local time at the event: "20240302140509007"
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
    /// Opens the store. A damaged file is renamed, and a new one is created.
    static Result<std::unique_ptr<EventStore>> Open(const std::string& path, int64_t mostBytes);

    /// Stores all events or none. If the file is full, the oldest events that aren't being sent are deleted; returns
    /// their number.
    Result<int> Insert(std::span<const EventRecord> events);
    /// Returns how many events wait to be sent, without reading the file.
    int PendingCount() const { return m_pending; }

    /// Moves the oldest events into a new batch, and returns it; empty if no events wait.
    Result<EventBatch> LeaseBatch(int most);
    /// Returns the batches that were being sent when the game ended.
    Result<std::vector<EventBatch>> ReadInflight();

    /// Deletes the batch's events, since the service has received them.
    Result<void> ConfirmBatch(const std::string& id);
    /// Returns the batch's events to the waiting ones, so that they are sent in another batch later.
    Result<void> ReleaseBatchToPending(const std::string& id);
    /// Keeps the batch's events, which the service has refused for good, for as long as there is room.
    Result<void> QuarantineBatch(const std::string& id);
    Result<void> PurgeAll();

private:
    EventStore(Sqlite database, int64_t mostBytes) : m_database(std::move(database)), m_mostBytes(mostBytes) {}
    bool IsDamaged();
    Result<void> MakeTables();
    void CountPending();
    bool Commit(Sqlite::Transaction& step);
    Result<int> MakeRoomFor(size_t incoming);
    int64_t QueryNumber(std::string_view question);
    Result<void> RunAll(std::initializer_list<std::pair<std::string_view, std::vector<Sqlite::Value>>> statements);

    std::mutex m_lock;
    Sqlite m_database;
    const int64_t m_mostBytes;
    std::atomic<int> m_pending = 0;
};

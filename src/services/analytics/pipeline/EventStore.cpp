/*
 * Stores events in an SQLite file and moves them between states. Open checks the file and creates
 * the tables; after that, Insert adds pending events, LeaseBatch marks the oldest as inflight
 * under a new batch id, and the batch is later confirmed, released or quarantined by that id. Each
 * of these steps is one transaction under m_lock. The private helpers don't take the lock
 * themselves, because std::mutex can't be locked twice by the same thread. Commit refreshes
 * m_pending, so that PendingCount needs neither the lock nor the file.
 */
#include "services/analytics/pipeline/EventStore.h"

#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "services/platform/Device.h"

#include <algorithm>

namespace {

// These numbers are stored in the file, so their order must stay. The SQL texts in CountPending
// and ReleaseBatchToPending, and the column's default, write StatePending as a plain 0.
enum RecordState : int
{
    StatePending,
    StateInflight,
    StateQuarantined
};

int64_t NowInSeconds() { return DateTime::UtcNow().UnixSeconds(); }

// Reads columns by name, since columns added to an older table stand at its end, in another order
// than in a new one.
EventRecord ToRecord(const Sqlite::Row& row)
{
    return {.Seq = row["Seq"].Int64(),
            .EventId = row["EventId"].Text(),
            .SessionId = row["SessionId"].Text(),
            .Name = row["Name"].Text(),
            .Timestamp = row["Timestamp"].Text(),
            .TimestampTZ = row["TimestampTZ"].Text(),
            .TimezoneId = row["TimezoneId"].Text(),
            .PayloadJson = row["PayloadJson"].Text()};
}

// Gives both branches of the conditional in Open the same type.
Result<std::unique_ptr<EventStore>> Failed(const Failure& why) { return why; }

}

Result<std::unique_ptr<EventStore>> EventStore::Open(const std::string& path, int64_t mostBytes)
{
    // The first pass checks the file. If it is damaged, it is set aside, and the second pass
    // creates a new one without checking again, so there are at most two attempts.
    for (bool isAgain : {false, true}) {
        Result<Sqlite> database = Sqlite::Open(path);
        if (!database) return Failed(database.Why());
        std::unique_ptr<EventStore> store(new EventStore(std::move(*database), mostBytes));
        if (isAgain || !store->IsDamaged()) {
            const Result<void> made = store->MakeTables();
            return made ? Result(std::move(store)) : Failed(made.Why());
        }
        // Closes the database before its file is renamed.
        store.reset();
        Files::SetAside(path, "the database is damaged");
        // SQLite keeps recent changes in these two files. If they stayed, they would lie beside a
        // new database to which they don't belong.
        for (const char* beside : {"-wal", "-shm"}) Files::Delete(path + beside);
    }
    // Not reached, since the second pass returns in either case.
    return Failure{path};
}

// A check that can't run only counts as damage if the error's text says so. After other errors,
// such as a locked file, the events must not be set aside.
bool EventStore::IsDamaged()
{
    const Result<Sqlite::Rows> checked = m_database.Run("pragma quick_check(1)");
    if (checked) return checked->empty() || (*checked)[0][0].Text() != "ok";
    return Text::Contains(checked.Error(), "not a database") || Text::Contains(checked.Error(), "malformed");
}

/// Creates the tables, and adds columns that files of earlier versions don't have.
Result<void> EventStore::MakeTables()
{
    for (const char* statement :
         {"pragma journal_mode=wal", "pragma synchronous=normal",
          "create table if not exists EventRecord(Seq integer primary key autoincrement, EventId text unique, "
          "SessionId text, Name text, Timestamp text, TimestampTZ text, TimezoneId text, PayloadJson text, "
          "BatchId text, State integer not null default 0, CreatedAt integer not null default 0)",
          "create table if not exists BatchRecord(BatchId text primary key, EventCount integer, CreatedAt integer, "
          "SentAt integer, ConfirmedAt integer)"})
        if (const Result<Sqlite::Rows> done = m_database.Run(statement); !done) return done.Why();

    // "create table if not exists" leaves an existing table as it is, so its columns are compared
    // with the expected ones.
    const Result<Sqlite::Rows> columns = m_database.Run("pragma table_info(EventRecord)");
    if (!columns) return columns.Why();
    for (const auto& [name, type] :
         {std::pair("TimestampTZ", "text"), std::pair("TimezoneId", "text"), std::pair("BatchId", "text"),
          std::pair("State", "integer not null default 0"), std::pair("CreatedAt", "integer not null default 0")}) {
        if (std::ranges::any_of(*columns, [&](const Sqlite::Row& row) { return row["name"].Text() == name; })) continue;
        const std::string statement = Text::Format("alter table EventRecord add column {0} {1}", name, type);
        if (const Result<Sqlite::Rows> added = m_database.Run(statement); !added) return added.Why();
    }
    // Must come after the columns are added, since an older table may have lacked State.
    const Result<Sqlite::Rows> indexed =
        m_database.Run("create index if not exists idx_state_seq on EventRecord(State, Seq)");
    if (!indexed) return indexed.Why();
    // Events from the last run count as waiting before anything is inserted.
    CountPending();
    return {};
}

void EventStore::CountPending()
{
    m_pending = static_cast<int>(QueryNumber("select count(*) from EventRecord where State = 0"));
}

bool EventStore::Commit(Sqlite::Transaction& step)
{
    const bool isDone = step.Commit();
    // counts the waiting events only after a success: a failed transaction isn't undone until later, so the count would
    // be wrong
    if (isDone) CountPending();
    return isDone;
}

// --- Events come

Result<int> EventStore::Insert(std::span<const EventRecord> events)
{
    std::lock_guard guard(m_lock);
    Sqlite::Transaction step(m_database);
    // Belongs to the same transaction as the inserts: if one of them fails, the deleted old events
    // come back too.
    Result<int> dropped = MakeRoomFor(events.size());
    if (!dropped) return dropped;
    for (const EventRecord& event : events) {
        // An event whose EventId is already stored is skipped without an error, so inserting it
        // twice does no harm.
        const Result<Sqlite::Rows> inserted = m_database.Run(
            "insert or ignore into EventRecord(EventId, SessionId, Name, Timestamp, TimestampTZ, TimezoneId, "
            "PayloadJson, State, CreatedAt) values(?, ?, ?, ?, ?, ?, ?, ?, ?)",
            event.EventId, event.SessionId, event.Name, event.Timestamp, event.TimestampTZ, event.TimezoneId,
            event.PayloadJson, static_cast<int>(StatePending), NowInSeconds());
        if (!inserted) return inserted.Why();
    }
    return Commit(step) ? dropped : Failure{"the events couldn't be written"};
}

/// Deletes the oldest events if there is too little room for `incoming` ones, and returns how many. The file itself
/// never shrinks, so the pages in use are counted.
Result<int> EventStore::MakeRoomFor(size_t incoming)
{
    // number of events for which room is made in addition to `incoming`, so that not every new event has to delete old
    // ones
    constexpr int64_t more = 50;
    // Deleted rows leave free pages in the file, which are subtracted here. With pages of 4096
    // bytes and a limit of 52428800 bytes, deleting begins at 12800 used pages.
    const int64_t pages = QueryNumber("pragma page_count") - QueryNumber("pragma freelist_count");
    if (pages * QueryNumber("pragma page_size") < m_mostBytes) return 0;
    // Inflight events are spared, since their batch may be on its way. For 10 incoming events, up
    // to 60 old ones are deleted.
    const Result<Sqlite::Rows> dropped = m_database.Run(
        "delete from EventRecord where Seq in (select Seq from EventRecord where State in (?, ?) "
        "order by Seq limit ?)",
        static_cast<int>(StatePending), static_cast<int>(StateQuarantined), static_cast<int64_t>(incoming) + more);
    if (!dropped) return dropped.Why();
    // changes() counts the rows of the latest delete, insert or update, so no such statement may
    // come between.
    return static_cast<int>(QueryNumber("select changes()"));
}

// Returns the first value of the first row. A failed question gives 0 as well, so callers can't
// tell it from a real 0.
int64_t EventStore::QueryNumber(std::string_view question)
{
    const Result<Sqlite::Rows> rows = m_database.RunWith(question, {});
    return rows && !rows->empty() ? (*rows)[0][0].Int64() : 0;
}

// --- Events go

Result<EventBatch> EventStore::LeaseBatch(int most)
{
    std::lock_guard guard(m_lock);
    Sqlite::Transaction step(m_database);
    const Result<Sqlite::Rows> waiting = m_database.Run(
        "select * from EventRecord where State = ? order by Seq limit ?", static_cast<int>(StatePending), most);
    if (!waiting) return waiting.Why();
    EventBatch batch;
    // The batch has an empty id here, and nothing was written that needs a commit.
    if (waiting->empty()) return batch;
    // The id is stored with each event, so that ReadInflight can put the same batch together after
    // a restart.
    batch.id = Device::NewId();
    for (const Sqlite::Row& row : *waiting) {
        batch.events.push_back(ToRecord(row));
        const Result<Sqlite::Rows> leased =
            m_database.Run("update EventRecord set State = ?, BatchId = ? where Seq = ?",
                           static_cast<int>(StateInflight), batch.id, row["Seq"]);
        if (!leased) return leased.Why();
    }
    // The values follow the order of the columns in MakeTables; the two zeros are SentAt and
    // ConfirmedAt.
    const Result<Sqlite::Rows> noted =
        m_database.Run("insert into BatchRecord values(?, ?, ?, 0, 0)", batch.id, batch.events.size(), NowInSeconds());
    if (!noted) return noted.Why();
    return Commit(step) ? Result(std::move(batch)) : Failure{"the batch couldn't be written"};
}

Result<std::vector<EventBatch>> EventStore::ReadInflight()
{
    std::lock_guard guard(m_lock);
    // Sorting by BatchId puts the events of a batch next to each other, so comparing with the last
    // batch is enough: rows a3, a5, b4 become batch a with two events and batch b with one.
    const Result<Sqlite::Rows> rows = m_database.Run("select * from EventRecord where State = ? order by BatchId, Seq",
                                                     static_cast<int>(StateInflight));
    if (!rows) return rows.Why();
    std::vector<EventBatch> batches;
    for (const Sqlite::Row& row : *rows) {
        const std::string& id = row["BatchId"].Text();
        if (batches.empty() || batches.back().id != id) batches.push_back({id, {}});
        batches.back().events.push_back(ToRecord(row));
    }
    return batches;
}

// Runs the statements as one transaction, binding each one's values to its question marks. The
// first failure returns before the commit, so the earlier statements don't take effect either.
Result<void>
EventStore::RunAll(std::initializer_list<std::pair<std::string_view, std::vector<Sqlite::Value>>> statements)
{
    std::lock_guard guard(m_lock);
    Sqlite::Transaction step(m_database);
    for (const auto& [statement, values] : statements)
        if (const Result<Sqlite::Rows> done = m_database.RunWith(statement, values); !done) return done.Why();
    return Commit(step) ? Result<void>() : Failure{"the batch's end couldn't be written"};
}

// The row in BatchRecord stays, with the time of the confirmation.
Result<void> EventStore::ConfirmBatch(const std::string& id)
{
    return RunAll({{"delete from EventRecord where BatchId = ?", {id}},
                   {"update BatchRecord set ConfirmedAt = ? where BatchId = ?", {NowInSeconds(), id}}});
}

// The events keep their Seq, so they are again among the first that LeaseBatch picks. They get a
// new batch id then, which is why the old BatchRecord is deleted.
Result<void> EventStore::ReleaseBatchToPending(const std::string& id)
{
    return RunAll({{"update EventRecord set State = 0, BatchId = null where BatchId = ?", {id}},
                   {"delete from BatchRecord where BatchId = ?", {id}}});
}

// Neither LeaseBatch nor ReadInflight selects this state, so the events aren't sent again;
// MakeRoomFor deletes them when the file is full.
Result<void> EventStore::QuarantineBatch(const std::string& id)
{
    return RunAll({{"update EventRecord set State = ? where BatchId = ?", {static_cast<int>(StateQuarantined), id}}});
}

// Deletes events in every state, also those of batches that are being sent.
Result<void> EventStore::PurgeAll()
{
    return RunAll({{"delete from EventRecord", {}}, {"delete from BatchRecord", {}}});
}

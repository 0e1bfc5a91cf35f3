/*
 * Events are inserted into a file-backed EventStore, leased in batches, and then confirmed,
 * quarantined or released. A leased batch stays in flight, even if the file is closed and opened
 * again, until one of these three calls settles it. The tests tell events apart by their names,
 * which Events() numbers from 0.
 */
#include "services/analytics/pipeline/EventStore.h"

#include "engine/data/TemporaryFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// The id equals the name, so names must differ within a store. The payload is mere blanks, whose
// number controls how fast the file fills.
static std::vector<EventRecord> Events(const std::string& name, int count, size_t bytes = 2)
{
    std::vector<EventRecord> events;
    for (int i = 0; i < count; ++i) {
        const std::string id = name + std::to_string(i);
        events.push_back({.EventId = id, .Name = id, .PayloadJson = std::string(bytes, ' ')});
    }
    return events;
}

static std::vector<std::string> NamesIn(const EventBatch& batch)
{
    std::vector<std::string> names;
    for (const EventRecord& event : batch.events) names.push_back(event.Name);
    return names;
}

class EventStoreTest : public testing::Test
{
protected:
    std::unique_ptr<EventStore> Open(int64_t mostBytes = 1 << 20)
    {
        Result<std::unique_ptr<EventStore>> store = EventStore::Open(path, mostBytes);
        EXPECT_TRUE(store) << store.Error();
        return std::move(*store);
    }

    // Must stand before the path, which is built from it.
    TemporaryFolder folder;
    const std::string path = folder / "events.db";
};

TEST_F(EventStoreTest, ABatchEndsInOneOfThreeWays)
{
    auto store = Open();
    ASSERT_TRUE(store->Insert(Events("e", 4)));
    // The leases take e0, e1 and e2 in this order, which leaves e3 pending.
    const EventBatch taken = *store->LeaseBatch(1), refused = *store->LeaseBatch(1), unheard = *store->LeaseBatch(1);
    EXPECT_EQ(store->PendingCount(), 1);
    // Closes the old store first. The assignment alone would open the file a second time before
    // letting go of it.
    store.reset();
    store = Open(); // opens the file again, as a restart of the game does; its batches must have the same ids
    EXPECT_EQ(store->ReadInflight()->size(), 3u);

    ASSERT_TRUE(store->ConfirmBatch(taken.id));
    ASSERT_TRUE(store->QuarantineBatch(refused.id));
    ASSERT_TRUE(store->ReleaseBatchToPending(unheard.id));
    EXPECT_THAT(*store->ReadInflight(), IsEmpty());
    // The released e2 returns to its old place before e3. The confirmed e0 and the quarantined e1
    // don't come back.
    EXPECT_THAT(NamesIn(*store->LeaseBatch(10)), ElementsAre("e2", "e3"));
}

/// A full file loses its oldest events, but not those that are being sent. Once there is room in it again, no more
/// events are lost, although the file has the same size.
TEST_F(EventStoreTest, AFullFileLosesItsOldestEvents)
{
    auto store = Open(200'000);
    ASSERT_TRUE(store->Insert(Events("sent", 10, 1000)));
    // Leased before the file fills up, so these ten are the oldest events and yet must be spared.
    const EventBatch sent = *store->LeaseBatch(10);
    ASSERT_TRUE(store->Insert(Events("old", 150, 1000)));
    // Insert returns how many events were dropped to make room. Here old0 to old59 go, so old60 is
    // the next to be leased.
    EXPECT_EQ(*store->Insert(Events("new", 10)), 60);
    EXPECT_EQ(store->ReadInflight()->front().events.size(), 10u);
    EXPECT_EQ(NamesIn(*store->LeaseBatch(1)).front(), "old60");
    EXPECT_EQ(*store->Insert(Events("newer", 10)), 0);
}

TEST_F(EventStoreTest, FilesOfEarlierVersionsAreRead)
{
    // Builds the table by hand, without the State column that a current file has. The row leaves
    // most columns null, and must still be leased.
    Result<Sqlite> old = Sqlite::Open(path);
    ASSERT_TRUE(old->Run("create table EventRecord(Seq integer primary key autoincrement, EventId text unique, "
                         "SessionId text, Name text, Timestamp text, PayloadJson text)"));
    ASSERT_TRUE(old->Run("insert into EventRecord(EventId, Name) values('1', 'Old')"));
    EXPECT_THAT(NamesIn(*Open()->LeaseBatch(10)), ElementsAre("Old"));
}

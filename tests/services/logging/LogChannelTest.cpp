/*
 * Checks the queue between the threads that log and the one place where records are handled, and
 * then the dispatcher that hands a record to several sinks. Records go in through TryEnqueue and
 * come out in the channel's handler. Drain waits until the queue is empty, and Complete also
 * closes it to new records. Both take a deadline and tell whether they made it.
 */
#include "services/logging/LogChannel.h"
#include "services/logging/LogDispatcher.h"
#include "services/logging/LogRecord.h"
#include "services/logging/RecordingSink.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>
#include <latch>
#include <thread>

using testing::ElementsAre;

// An upper limit for slow machines. A wait that succeeds ends sooner.
static LogDeadline Soon() { return std::chrono::steady_clock::now() + std::chrono::seconds(20); }

static LogRecord RecordOf(std::string message, int line = 0)
{
    LogRecord record;
    record.message = std::move(message);
    record.lineNumber = line;
    return record;
}

TEST(LogChannel, KeepsTheOrderOfEachThreadAndLosesNothingWhileThereIsRoom)
{
    constexpr int threads = 8, each = 5000;
    // Holds the number expected next from each thread. A record carries its thread in the message
    // and its number in the line, so a gap or a swap shows at once.
    std::vector<int> next(threads, 0);
    bool isInOrder = true;
    // Room for all 40000 records, so nothing may be dropped even if the handler falls behind.
    LogChannel channel(threads * each, OverflowPolicy::DropOldest, [&](const LogRecord& record) {
        isInOrder &= next[static_cast<size_t>(std::stoi(record.message))]++ == record.lineNumber;
    });
    std::vector<std::jthread> producers;
    for (int t = 0; t < threads; ++t)
        producers.emplace_back([&channel, t] {
            for (int i = 0; i < each; ++i) channel.TryEnqueue(RecordOf(std::to_string(t), i));
        });
    // Destroying the threads joins them, so everything is enqueued before the channel is
    // completed.
    producers.clear();
    EXPECT_TRUE(channel.Complete(Soon()));
    EXPECT_TRUE(isInOrder);
    EXPECT_EQ(next, std::vector<int>(threads, each));
    EXPECT_EQ(channel.DroppedCount(), 0);
    channel.TryEnqueue(RecordOf("0"));
    // A record that comes after Complete is refused and counted.
    EXPECT_EQ(channel.DroppedCount(), 1);
}

TEST(LogChannel, WhenFullDropsTheOldestOrTheNewest)
{
    for (OverflowPolicy policy : {OverflowPolicy::DropOldest, OverflowPolicy::DropNewest}) {
        std::vector<std::string> seen;
        // The first latch tells that the handler has begun with the first record, the second holds
        // it there. The queue can then be filled without a race.
        std::latch hasBegun(1), mayGoOn(1);
        LogChannel channel(3, policy, [&](const LogRecord& record) {
            if (seen.empty()) {
                hasBegun.count_down();
                mayGoOn.wait();
            }
            seen.push_back(record.message);
        });
        channel.TryEnqueue(RecordOf("being written"));
        hasBegun.wait();
        for (const char* message : {"a", "b", "c"}) channel.TryEnqueue(RecordOf(message));
        bool dropsOldest = policy == OverflowPolicy::DropOldest;
        // The record being written still takes one of the three places, so "c" is one too many.
        // DropNewest counts it right away, while with DropOldest the count reads 0 here, although
        // "a" will be missing below.
        EXPECT_EQ(channel.DroppedCount(), dropsOldest ? 0 : 1);
        // The deadline has already come, so Drain has to give up instead of waiting for the held
        // handler.
        EXPECT_FALSE(channel.Drain(std::chrono::steady_clock::now()));
        mayGoOn.count_down();
        EXPECT_TRUE(channel.Drain(Soon()));
        if (dropsOldest)
            EXPECT_THAT(seen, ElementsAre("being written", "b", "c"));
        else
            EXPECT_THAT(seen, ElementsAre("being written", "a", "b"));
    }
}

TEST(LogChannel, SurvivesManyThreadsThatOverfillIt)
{
    std::atomic<int> handled = 0;
    // Four places for 30000 records make the threads collide at a full queue all the time. How
    // many get through is left open.
    LogChannel channel(4, OverflowPolicy::DropOldest, [&](const LogRecord&) { ++handled; });
    std::vector<std::jthread> producers;
    for (int t = 0; t < 6; ++t)
        producers.emplace_back([&channel] {
            for (int i = 0; i < 5000; ++i) channel.TryEnqueue(RecordOf("x"));
        });
    producers.clear();
    channel.TryEnqueue(RecordOf("last"));
    EXPECT_TRUE(channel.Complete(Soon()));
    EXPECT_GT(handled, 0);
}

TEST(LogDispatcher, ASinkThatFailsKeepsNothingFromTheOthers)
{
    Mishaps::Expect();
    struct BrokenSink : RecordingSink
    {
        void Write(const LogRecord&) override { throw std::runtime_error("disk full"); }
    };
    auto first = std::make_shared<RecordingSink>(), last = std::make_shared<RecordingSink>();
    LogDispatcher dispatcher;
    // The failing sink stands between the two others, so the last one gets its records only if the
    // exception is caught for each sink by itself.
    dispatcher.SetSinks({first, std::make_shared<BrokenSink>()});
    dispatcher.AddSink(last);
    // Added twice, yet it must receive "hello" once.
    dispatcher.AddSink(last);
    dispatcher.Dispatch(RecordOf("hello"));
    dispatcher.RemoveSink(first);
    dispatcher.Dispatch(RecordOf("again"));
    EXPECT_THAT(first->Messages(), ElementsAre("hello"));
    EXPECT_THAT(last->Messages(), ElementsAre("hello", "again"));
    dispatcher.DisposeSinks();
    // A sink that was removed is no longer the dispatcher's to dispose of.
    EXPECT_FALSE(first->isDisposed);
    EXPECT_TRUE(last->isDisposed);
}

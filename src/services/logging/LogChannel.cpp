#include "services/logging/LogChannel.h"

#include "engine/base/program/Log.h"
#include "engine/base/program/SignalStack.h"
#include "services/logging/EngineLogCapture.h"
#include "services/logging/RecordQueue.h"

#include <algorithm>
#include <future>
#include <semaphore.h>
#include <thread>

struct LogChannel::State
{
    State(int capacity, OverflowPolicy policy, RecordStep onRecord)
        : capacity(capacity < 1 ? defaultCapacity : std::min(capacity, mostCapacity)), overflowPolicy(policy),
          onRecord(std::move(onRecord)), queue(static_cast<size_t>(this->capacity))
    {
        sem_init(&itemsAvailable, 0, 0);
    }
    ~State() { sem_destroy(&itemsAvailable); }

    bool TryEnqueueBounded(std::unique_ptr<LogRecord>& record);
    void TryEnqueueDropOldest(std::unique_ptr<LogRecord> record);
    void ConsumeLoop();

    const int capacity;
    const OverflowPolicy overflowPolicy;
    const RecordStep onRecord;
    RecordQueue queue;
    sem_t itemsAvailable;
    std::atomic<int> count = 0; // number of accepted log records that aren't written yet
    std::atomic<bool> isCompleted = false;
    std::atomic<bool> isCancelled = false;
    std::atomic<int64_t> dropped = 0;
    std::promise<void> hasEnded;
    std::future<void> ended = hasEnded.get_future();
    std::thread consumer;
};

/// Adds a record, unless the queue is full. Then `record` keeps its value, and the result is false.
bool LogChannel::State::TryEnqueueBounded(std::unique_ptr<LogRecord>& record)
{
    int taken = count;
    do {
        if (taken >= capacity || isCompleted) return false;
    } while (!count.compare_exchange_weak(taken, taken + 1));
    queue.Push(std::move(record));
    sem_post(&itemsAvailable);
    return true;
}

void LogChannel::State::TryEnqueueDropOldest(std::unique_ptr<LogRecord> record)
{
    while (!isCompleted) {
        if (TryEnqueueBounded(record)) return;
        // an empty queue means that all accepted records are written, or are being written now
        if (isCompleted || !queue.Pop()) break;
        sem_trywait(&itemsAvailable);
        --count;
    }
    ++dropped;
    // raises the semaphore again, which this loop has lowered: that may have been the signal to end the thread
    if (isCompleted) sem_post(&itemsAvailable);
}

void LogChannel::State::ConsumeLoop()
{
    const SignalStack signalStack;
    while (!isCancelled && (!isCompleted || count > 0)) {
        if (sem_wait(&itemsAvailable) != 0) continue; // waits again after an interruption by a signal
        if (isCancelled) break;
        std::unique_ptr<LogRecord> record = queue.Pop();
        if (!record) continue;
        try {
            onRecord(*record);
        } catch (const std::exception& error) {
            EngineLogCapture::Suppression quiet;
            Log::Exception(error.what(), "while a log record was handled");
        }
        --count;
    }
    hasEnded.set_value();
}

LogChannel::LogChannel(int capacity, OverflowPolicy overflowPolicy, RecordStep onRecord)
    : m_state(std::make_shared<State>(capacity, overflowPolicy, std::move(onRecord)))
{
    ASSERT(m_state->onRecord, "a log channel needs a record step (onRecord)");
    m_state->consumer = std::thread([state = m_state] { state->ConsumeLoop(); });
}

LogChannel::~LogChannel()
{
    Dispose();
    // After two seconds, the thread isn't waited for any longer, since a sink that hangs must not keep the game from
    // ending.
    if (!Complete(std::chrono::steady_clock::now() + std::chrono::seconds(2))) m_state->consumer.detach();
}

void LogChannel::TryEnqueue(LogRecord record)
{
    auto owned = std::make_unique<LogRecord>(std::move(record));
    if (m_state->overflowPolicy == OverflowPolicy::DropOldest)
        m_state->TryEnqueueDropOldest(std::move(owned));
    else if (!m_state->TryEnqueueBounded(owned))
        ++m_state->dropped;
}

bool LogChannel::Complete(LogDeadline until)
{
    m_state->isCompleted = true;
    sem_post(&m_state->itemsAvailable);
    if (m_state->ended.wait_until(until) != std::future_status::ready) return false;
    if (m_state->consumer.joinable()) m_state->consumer.join();
    return true;
}

bool LogChannel::Drain(LogDeadline until)
{
    while (m_state->count > 0) {
        if (std::chrono::steady_clock::now() >= until) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return true;
}

void LogChannel::Dispose()
{
    m_state->isCompleted = true;
    m_state->isCancelled = true;
    sem_post(&m_state->itemsAvailable);
}

int64_t LogChannel::DroppedCount() const { return m_state->dropped; }

// A first-in-first-out queue of log records that any number of threads can fill and empty at the same time without a
// lock.
#pragma once

#include "services/logging/LogRecord.h"

#include <atomic>
#include <memory>
#include <vector>

class RecordQueue
{
public:
    /// Creates the queue. The caller must ensure that it never holds more than `capacity` records.
    explicit RecordQueue(size_t capacity);
    ~RecordQueue();

    void Push(std::unique_ptr<LogRecord> record);
    /// Removes the oldest record and returns it; null if the queue is empty.
    std::unique_ptr<LogRecord> Pop();

private:
    struct Place
    {
        // the position in the queue at which this place can be filled next; once it is filled, that position plus 1
        std::atomic<size_t> turn;
        LogRecord* record = nullptr;
    };
    std::vector<Place> m_places; // the places for records, which are reused in turn; their number is a power of two
    alignas(64) std::atomic<size_t> m_pushed = 0;
    alignas(64) std::atomic<size_t> m_popped = 0;
};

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
    /// The caller must ensure that the queue never holds more than `capacity` records.
    explicit RecordQueue(size_t capacity);
    ~RecordQueue();

    void Push(std::unique_ptr<LogRecord> record);
    /// Null if the queue is empty.
    std::unique_ptr<LogRecord> Pop();

private:
    struct Place
    {
        std::atomic<size_t> turn; // the position that may be written here; or that position plus 1, which may be read
        LogRecord* record = nullptr;
    };
    std::vector<Place> m_places; // a ring; its size is a power of two
    alignas(64) std::atomic<size_t> m_pushed = 0;
    alignas(64) std::atomic<size_t> m_popped = 0;
};

// A first-in-first-out queue of log records that any number of threads fill and empty at once without a lock.
#pragma once

#include "services/logging/LogRecord.h"

#include <atomic>
#include <memory>
#include <vector>

class RecordQueue
{
public:
    /// Whoever fills it makes sure that it never holds more records than that.
    explicit RecordQueue(size_t capacity);
    ~RecordQueue();

    void Push(std::unique_ptr<LogRecord> record);
    /// Null when it is empty.
    std::unique_ptr<LogRecord> Pop();

private:
    struct Place
    {
        std::atomic<size_t> turn; // the position whose push may write here, or one more: whose pop may read
        LogRecord* record = nullptr;
    };
    std::vector<Place> m_places; // a ring; its size is a power of two
    alignas(64) std::atomic<size_t> m_pushed = 0;
    alignas(64) std::atomic<size_t> m_popped = 0;
};

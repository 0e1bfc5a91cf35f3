// A log sink that stores the records that reach it, for tests of the steps before the sinks.
#pragma once

#include "services/logging/LogRecord.h"
#include "services/logging/sinks/ILogSink.h"

#include <atomic>
#include <mutex>
#include <vector>

// One mutex guards the records, so that one thread can write while another reads; the two public
// members lie outside it and are atomic instead.
class RecordingSink : public ILogSink
{
public:
    std::string Name() const override { return "Recording"; }
    void Write(const LogRecord& record) override
    {
        std::lock_guard guard(m_lock);
        m_records.push_back(record);
    }
    void Flush(LogDeadline until) override { ++flushes; }
    // This only sets a flag: records stay readable, and later ones are still stored.
    void Dispose() override { isDisposed = true; }

    std::vector<LogRecord> Records() const
    {
        std::lock_guard guard(m_lock);
        return m_records;
    }
    std::vector<std::string> Messages() const
    {
        std::vector<std::string> messages;
        // Records takes the lock and returns a copy. Locking here as well would lock a
        // non-recursive mutex twice.
        for (const LogRecord& record : Records()) messages.push_back(record.message);
        return messages;
    }

    std::atomic<int> flushes = 0;
    std::atomic<bool> isDisposed = false;

private:
    mutable std::mutex m_lock;
    std::vector<LogRecord> m_records;
};

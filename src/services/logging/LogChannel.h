// Connects the threads that log with the thread that writes: records are added without waiting, and one thread takes
// them out in order and passes them on. It belongs to the log hub.
#pragma once

#include "engine/base/NamedEnum.h"
#include "services/logging/sinks/ILogSink.h"

#include <cstdint>
#include <functional>
#include <memory>

NAMED_ENUM(OverflowPolicy, DropOldest, DropNewest)

class LogChannel
{
public:
    static constexpr int defaultCapacity = 1024; // how many records fit if no valid capacity is given
    static constexpr int mostCapacity = 1 << 20;

    using RecordStep = std::function<void(LogRecord&)>;
    LogChannel(int capacity, OverflowPolicy overflowPolicy, RecordStep onRecord);
    ~LogChannel();
    LogChannel(const LogChannel&) = delete;
    LogChannel& operator=(const LogChannel&) = delete;

    /// Adds a record. If there is no room, it is counted as dropped. May be called from any thread, and never blocks.
    void TryEnqueue(LogRecord record);
    /// Accepts no more records, and waits until the accepted ones are written. False if that takes too long.
    [[nodiscard]] bool Complete(LogDeadline until);
    /// Waits until all records are written. False if that takes too long.
    [[nodiscard]] bool Drain(LogDeadline until);
    /// Accepts no more records, and discards the waiting ones.
    void Dispose();

    // number of records that were lost. At rest: a message that warns of an incomplete log
    int64_t DroppedCount() const;

private:
    struct State;
    std::shared_ptr<State> m_state; // shared with the thread, which may live longer than this object if a sink hangs
};

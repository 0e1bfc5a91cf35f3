// Between the threads that log and the work of writing: records go in without waiting, and one thread takes them out in
// order and hands them on. Owned by the log hub.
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
    static constexpr int defaultCapacity = 1024; // where none, or a senseless one, is given
    static constexpr int mostCapacity = 1 << 20;

    using RecordStep = std::function<void(LogRecord&)>;
    LogChannel(int capacity, OverflowPolicy overflowPolicy, RecordStep onRecord);
    ~LogChannel();
    LogChannel(const LogChannel&) = delete;
    LogChannel& operator=(const LogChannel&) = delete;

    /// From any thread; never blocks. A record that can't be taken counts as dropped.
    void TryEnqueue(LogRecord record);
    /// Takes no more, and waits until what was taken is done. False when that takes too long.
    [[nodiscard]] bool Complete(LogDeadline until);
    /// Waits until nothing is left to do. False when that takes too long.
    [[nodiscard]] bool Drain(LogDeadline until);
    /// Takes no more, and gives up what still waits.
    void Dispose();

    int64_t DroppedCount() const;

private:
    struct State;
    std::shared_ptr<State> m_state; // shared with the thread, which may outlive this when a sink hangs
};

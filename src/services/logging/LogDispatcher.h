// Passes each record to all sinks. If one sink fails, the others still get it. It belongs to the log hub.
#pragma once

#include "services/logging/sinks/ILogSink.h"

#include <memory>
#include <mutex>
#include <vector>

class LogDispatcher
{
public:
    using Sinks = std::vector<std::shared_ptr<ILogSink>>;

    void SetSinks(Sinks sinks);
    /// Adds a sink, unless it was added before.
    void AddSink(std::shared_ptr<ILogSink> sink);
    /// Removes a sink without closing it.
    void RemoveSink(const std::shared_ptr<ILogSink>& sink);
    void Dispatch(const LogRecord& record);
    /// Flushes the sinks one after the other. False if that takes too long.
    [[nodiscard]] bool Flush(LogDeadline until);
    void DisposeSinks();

private:
    Sinks Snapshot() const;

    mutable std::mutex m_lock; // guards the list of sinks, but isn't locked while a sink works
    Sinks m_sinks;
};

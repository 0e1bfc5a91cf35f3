// Hands each record to every sink, and keeps one sink's failure from the others. Owned by the log hub.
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
    /// Once only, however often it is added.
    void AddSink(std::shared_ptr<ILogSink> sink);
    /// The sink itself goes on as it is.
    void RemoveSink(const std::shared_ptr<ILogSink>& sink);
    void Dispatch(const LogRecord& record);
    /// One after the other. False when that takes too long.
    [[nodiscard]] bool Flush(LogDeadline until);
    void DisposeSinks();

private:
    Sinks Snapshot() const;

    mutable std::mutex m_lock; // never held while a sink works
    Sinks m_sinks;
};

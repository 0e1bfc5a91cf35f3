// A destination of log records: a file, the console, a server.
#pragma once

#include <chrono>
#include <string>

struct LogRecord;

/// The moment at which an operation must end. Whatever isn't done by then is given up.
using LogDeadline = std::chrono::steady_clock::time_point;

class ILogSink
{
public:
    virtual ~ILogSink() = default;
    virtual std::string Name() const = 0;
    /// Writes a record. Called for one record at a time, on the log's own thread.
    virtual void Write(const LogRecord& record) = 0;
    /// Waits until all records that were written have reached the file or the server. May be called from any thread,
    /// even during a write.
    virtual void Flush(LogDeadline until) {}
    /// Closes files and connections. Called when logging ends.
    virtual void Dispose() {}
};

// Decides which log records are passed on to the sinks.
#pragma once

struct LogRecord;

class ILogFilter
{
public:
    virtual ~ILogFilter() = default;
    virtual bool ShouldLog(const LogRecord& record) const = 0;
};

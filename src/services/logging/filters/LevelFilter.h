// Lets records of a level and above pass.
// At rest: a log that leaves something out by its level.
#pragma once

#include "services/logging/LogRecord.h"
#include "services/logging/filters/ILogFilter.h"

class LevelFilter : public ILogFilter
{
public:
    explicit LevelFilter(LogLevel minLevel) : m_minLevel(minLevel) {}
    bool ShouldLog(const LogRecord& record) const override { return record.level >= m_minLevel; }

private:
    LogLevel m_minLevel;
};

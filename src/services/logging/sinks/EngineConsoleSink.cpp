/*
 * Formats the record as text and passes it to the function of the engine's log that fits its
 * level. Levels other than Warn and Error are all written as Info.
 */
#include "services/logging/sinks/EngineConsoleSink.h"

#include "services/logging/EngineLogCapture.h"
#include "services/logging/LogRecord.h"
#include "services/logging/QVLogsConfig.h"
#include "services/logging/sinks/LogTextFormatter.h"

void EngineConsoleSink::Write(const LogRecord& record)
{
    // skips records that come from the engine's log, which shows them already
    if (record.category == QVLogsConfig::DefaultEngineCategory) return;
    std::string text = LogTextFormatter::Format(record, m_applicationPrefix, m_categoryFormat);
    // Must stay alive until the function ends, so that it covers the calls to the log below.
    EngineLogCapture::Suppression quiet;
    if (record.level == LogLevel::Warn)
        Log::Warning(text);
    else if (record.level == LogLevel::Error)
        Log::Error(text);
    else
        Log::Info(text);
}

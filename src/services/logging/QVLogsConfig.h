// The settings with which logging starts.
#pragma once

#include "services/logging/LogChannel.h"
#include "services/logging/LogLevel.h"
#include "services/logging/enrichers/ILogEnricher.h"
#include "services/logging/filters/ILogFilter.h"

#include <optional>
#include <vector>

struct QVLogsConfig
{
    using SinkList = std::vector<std::shared_ptr<ILogSink>>;
    using EnricherList = std::vector<std::shared_ptr<ILogEnricher>>;
    using FilterList = std::vector<std::shared_ptr<const ILogFilter>>;

    static constexpr int DefaultQueueCapacity = 4096;
    static constexpr LogLevel DefaultMinLevel = LogLevel::Info;
    static constexpr const char* DefaultEngineCategory = "Engine";
    static constexpr const char* DefaultCategoryFormat = "[{Category}] ";
    static constexpr int DefaultPauseFlushTimeoutMs = 1000;
    static constexpr int DefaultQuitFlushTimeoutMs = 3000;
    static constexpr int DefaultShutdownCompleteTimeoutMs = 2000;
    static constexpr int DefaultShutdownSinkFlushTimeoutMs = 3000;
    static constexpr int MaxLifecycleTimeoutMs = 10000;

    LogLevel minLevel = DefaultMinLevel;
    std::string applicationPrefix; // text at the start of each line on the console
    std::string categoryFormat = DefaultCategoryFormat;
    bool captureEngineLogs = true;
    int queueCapacity = DefaultQueueCapacity;
    OverflowPolicy overflowPolicy = OverflowPolicy::DropOldest;
    int pauseFlushTimeoutMs = DefaultPauseFlushTimeoutMs;
    int quitFlushTimeoutMs = DefaultQuitFlushTimeoutMs;
    int shutdownCompleteTimeoutMs = DefaultShutdownCompleteTimeoutMs;
    int shutdownSinkFlushTimeoutMs = DefaultShutdownSinkFlushTimeoutMs;
    SinkList sinks;
    EnricherList enrichers;
    FilterList filters;

    /// Returns the default configuration. Its lists of sinks, enrichers and filters are filled after `configure` has
    /// been called.
    static QVLogsConfig CreateDefault(const std::function<void(QVLogsConfig&)>& configure = {});
    static SinkList BuildDefaultSinks(const QVLogsConfig& config);
    /// Returns the value as a time of at most 10 seconds, in milliseconds; for values below 1, the fallback.
    static int ClampTimeoutMs(int value, int fallback);
};

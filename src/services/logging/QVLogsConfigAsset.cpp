/*
 * Reads the shipped settings through Describe and lays them over the default configuration.
 * ToConfig sets no category format, sinks, enrichers or filters, so those come from CreateDefault.
 */
#include "services/logging/QVLogsConfigAsset.h"

#include "engine/base/Fields.h"

void QVLogsConfigAsset::Describe(Fields& f)
{
    MEMBERS(f, minLevel, captureEngineLogs, queueCapacity, overflowPolicy, applicationPrefix, pauseFlushTimeoutMs,
            quitFlushTimeoutMs, shutdownCompleteTimeoutMs, shutdownSinkFlushTimeoutMs);
}

QVLogsConfig QVLogsConfigAsset::ToConfig() const
{
    // The values are copied inside the callback because the console sink is built right after it;
    // a prefix set on the finished configuration wouldn't reach that sink.
    return QVLogsConfig::CreateDefault([this](QVLogsConfig& config) {
        config.applicationPrefix = applicationPrefix;
        config.minLevel = minLevel;
        config.captureEngineLogs = captureEngineLogs;
        config.queueCapacity = queueCapacity;
        config.overflowPolicy = overflowPolicy;
        config.pauseFlushTimeoutMs = pauseFlushTimeoutMs;
        config.quitFlushTimeoutMs = quitFlushTimeoutMs;
        config.shutdownCompleteTimeoutMs = shutdownCompleteTimeoutMs;
        config.shutdownSinkFlushTimeoutMs = shutdownSinkFlushTimeoutMs;
    });
}

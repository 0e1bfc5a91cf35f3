#include "services/logging/QVLogsConfigAsset.h"

#include "engine/base/Fields.h"

void QVLogsConfigAsset::Describe(Fields& f)
{
    f("minLevel", minLevel);
    f("captureEngineLogs", captureEngineLogs);
    f("queueCapacity", queueCapacity);
    f("overflowPolicy", overflowPolicy);
    f("applicationPrefix", applicationPrefix);
    f("pauseFlushTimeoutMs", pauseFlushTimeoutMs);
    f("quitFlushTimeoutMs", quitFlushTimeoutMs);
    f("shutdownCompleteTimeoutMs", shutdownCompleteTimeoutMs);
    f("shutdownSinkFlushTimeoutMs", shutdownSinkFlushTimeoutMs);
}

QVLogsConfig QVLogsConfigAsset::ToConfig() const
{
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

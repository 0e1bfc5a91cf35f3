/*
 * Builds the default configuration in a fixed order: the level for this build, the caller's
 * changes, then the lists that depend on them. Development builds log from Debug on and also write
 * to a file; other builds start with Error and the console alone.
 */
#include "services/logging/QVLogsConfig.h"

#include "engine/base/program/EngineOptions.h"
#include "services/logging/QVLogs.h"
#include "services/logging/enrichers/DeviceEnricher.h"
#include "services/logging/enrichers/SessionEnricher.h"
#include "services/logging/filters/PiiRedactionFilter.h"
#include "services/logging/sinks/EngineConsoleSink.h"
#include "services/logging/sinks/FileSink.h"

#include <algorithm>

QVLogsConfig QVLogsConfig::CreateDefault(const std::function<void(QVLogsConfig&)>& configure)
{
    QVLogsConfig config;
    config.minLevel = Engine::isDevelopmentBuild ? LogLevel::Debug : LogLevel::Error;
    // Must run before the sinks are built, since the console sink takes its prefix and category
    // format from the configuration. Whatever it puts into the three lists is replaced below.
    if (configure) configure(config);
    config.sinks = BuildDefaultSinks(config);
    config.enrichers = {std::make_shared<DeviceEnricher>(), std::make_shared<SessionEnricher>()};
    config.filters = {std::make_shared<PiiRedactionFilter>()};
    return config;
}

QVLogsConfig::SinkList QVLogsConfig::BuildDefaultSinks(const QVLogsConfig& config)
{
    SinkList sinks{std::make_shared<EngineConsoleSink>(config.applicationPrefix, config.categoryFormat)};
    if (Engine::isDevelopmentBuild) sinks.push_back(QVLogs::GetDefaultFileSink());
    return sinks;
}

int QVLogsConfig::ClampTimeoutMs(int value, int fallback)
{
    // With a fallback of 1000, 0 gives 1000, 500 stays 500 and 60000 becomes 10000. The fallback
    // itself isn't limited.
    return value < 1 ? fallback : std::min(value, MaxLifecycleTimeoutMs);
}

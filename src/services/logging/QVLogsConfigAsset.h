// Settings for logging that are shipped with the game, in content/QVLogsConfig.json.
#pragma once

#include "services/logging/QVLogsConfig.h"

class Fields;

// A new setting must be added in three places: as a field here, in the list in Describe, and in
// the copying in ToConfig.
struct QVLogsConfigAsset
{
    // Replaces the level that CreateDefault picks for the build, so Info applies to every build
    // unless the file says otherwise.
    LogLevel minLevel = LogLevel::Info;
    bool captureEngineLogs = true;
    int queueCapacity = QVLogsConfig::DefaultQueueCapacity;
    OverflowPolicy overflowPolicy = OverflowPolicy::DropOldest;
    std::string applicationPrefix;
    int pauseFlushTimeoutMs = QVLogsConfig::DefaultPauseFlushTimeoutMs;
    int quitFlushTimeoutMs = QVLogsConfig::DefaultQuitFlushTimeoutMs;
    int shutdownCompleteTimeoutMs = QVLogsConfig::DefaultShutdownCompleteTimeoutMs;
    int shutdownSinkFlushTimeoutMs = QVLogsConfig::DefaultShutdownSinkFlushTimeoutMs;

    void Describe(Fields& f);
    QVLogsConfig ToConfig() const;
};

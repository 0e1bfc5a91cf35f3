// Starts logging, determines where it writes, and ends it. Single messages are written with GameLog, or with another
// class that is made from LogFacade.
#pragma once

#include "services/logging/LogLevel.h"
#include "services/logging/sinks/ILogSink.h"

#include <cstdint>
#include <future>
#include <map>
#include <memory>
#include <string>

class FileSink;
class ModuleLog;
struct FileSinkOptions;
struct QVLogsConfig;

namespace QVLogs {

/// Starts logging with this configuration, which is valid until Shutdown. Does nothing if logging has started already.
void Initialize(const QVLogsConfig& config);
/// Starts logging if that wasn't done yet. Without a configuration, the default one is used.
void EnsureInitialized(const QVLogsConfig* config = nullptr);
/// Starts logging if that wasn't done yet. Called by every logger before its first line.
void EnsureInitializedIfNeeded();
bool IsInitialized();
/// Sets whether the first log line starts logging, as it does by default. Otherwise, logging before Initialize is an
/// error.
// At rest: a program that must choose where the log is written before its first line
void SetAutoInitializeOnFirstLog(bool isOn);
bool AutoInitializeOnFirstLog();

void AddSink(std::shared_ptr<ILogSink> sink);
void RemoveSink(const std::shared_ptr<ILogSink>& sink);
std::shared_ptr<FileSink> AddDefaultFileSink(const FileSinkOptions& options);
std::shared_ptr<FileSink> AddDefaultFileSink();
/// Returns a sink that writes to files, without adding it to the log.
std::shared_ptr<FileSink> GetDefaultFileSink();

ModuleLog CreateLogger(const std::string& category);
void AllowCategoryLevel(const std::string& category, LogLevel level);

/// Writes everything that was logged, in the background. The result is available when this is done, or the deadline has
/// passed.
std::future<void> FlushAsync(LogDeadline until = LogDeadline::max());
void Shutdown();
/// Returns how many lines of the engine's log were left out so far, by reason.
std::map<std::string, int64_t> GetSuppressedCounts();

}

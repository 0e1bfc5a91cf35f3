// Starts logging, determines where it writes, and ends it. Single messages are written with GameLog and the other
// packages' facades.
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

/// The first configuration is valid until Shutdown.
void Initialize(const QVLogsConfig& config);
/// Uses the default configuration if none is given.
void EnsureInitialized(const QVLogsConfig* config = nullptr);
/// Called by every logger before its first line.
void EnsureInitializedIfNeeded();
bool IsInitialized();
/// On by default. While it is off, logging before Initialize is an error.
void SetAutoInitializeOnFirstLog(bool isOn); // At rest: a caller
bool AutoInitializeOnFirstLog();

void AddSink(std::shared_ptr<ILogSink> sink);
void RemoveSink(const std::shared_ptr<ILogSink>& sink);
std::shared_ptr<FileSink> AddDefaultFileSink(const FileSinkOptions& options);
std::shared_ptr<FileSink> AddDefaultFileSink();
/// Creates the sink, but doesn't add it.
std::shared_ptr<FileSink> GetDefaultFileSink();

ModuleLog CreateLogger(const std::string& category);
void AllowCategoryLevel(const std::string& category, LogLevel level);

/// Runs in the background. The result is available when everything is written, or the deadline has passed.
std::future<void> FlushAsync(LogDeadline until = LogDeadline::max());
void Shutdown();
/// How many lines of the engine's log were left out so far, by reason.
std::map<std::string, int64_t> GetSuppressedCounts();

}

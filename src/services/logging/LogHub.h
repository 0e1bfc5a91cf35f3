// What all loggers use: a queue, a thread that filters the records, and the sinks. Internal to this folder; QVLogs is
// the public interface.
#pragma once

#include "services/logging/QVLogsConfig.h"

namespace LogHub {

/// Starts logging, unless that was done before.
void Initialize(QVLogsConfig config);
bool IsInitialized();
/// Passes a record on to the log's thread. May be called from any thread, and never blocks.
void Enqueue(LogRecord record);

void AddSink(std::shared_ptr<ILogSink> sink);
void RemoveSink(const std::shared_ptr<ILogSink>& sink);
/// Lets records of a category and its subcategories pass from that level on, even if the general minimum is higher. If
/// a lower level was set earlier, it stays.
void AllowCategoryLevel(const std::string& category, LogLevel level);
LogLevel EffectiveMinLevel(LogLevel minLevel, std::string_view category);

bool CaptureEngineLogsRequested();
int PauseFlushTimeoutMs();
int QuitFlushTimeoutMs();

/// Waits until the sinks have written everything that was logged. Failures are logged.
void Flush(LogDeadline until);
/// Writes the remaining records and closes the sinks. The next record starts a new hub.
void Shutdown();

}

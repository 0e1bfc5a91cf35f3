// What all loggers use: a queue, a thread that filters the records, and the sinks. Internal to this folder; QVLogs is
// the public interface.
#pragma once

#include "services/logging/QVLogsConfig.h"

namespace LogHub {

/// Has no effect if logging is initialised already.
void Initialize(QVLogsConfig config);
bool IsInitialized();
/// May be called from any thread, and never blocks.
void Enqueue(LogRecord record);

void AddSink(std::shared_ptr<ILogSink> sink);
void RemoveSink(const std::shared_ptr<ILogSink>& sink);
/// Lets records of a category and its subcategories pass from that level on, regardless of the general minimum. An
/// earlier, lower level stays.
void AllowCategoryLevel(const std::string& category, LogLevel level);
LogLevel EffectiveMinLevel(LogLevel minLevel, std::string_view category);

bool CaptureEngineLogsRequested();
int PauseFlushTimeoutMs();
int QuitFlushTimeoutMs();

/// Waits until everything that was logged has reached the sinks, and they have written it. Failures are logged.
void Flush(LogDeadline until);
/// Writes the remaining records and closes the sinks. The next record starts a new hub.
void Shutdown();

}

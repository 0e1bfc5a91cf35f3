// The one pipeline behind every logger: a queue, a thread that filters what comes out of it, and the sinks. Internal to
// this folder; QVLogs is its public side.
#pragma once

#include "services/logging/QVLogsConfig.h"

namespace LogHub {

/// Does nothing while it is initialised already.
void Initialize(QVLogsConfig config);
bool IsInitialized();
/// From any thread, and never waits.
void Enqueue(LogRecord record);

void AddSink(std::shared_ptr<ILogSink> sink);
void RemoveSink(const std::shared_ptr<ILogSink>& sink);
/// Lets records of a category, and of those below it, through from that level on, whatever the general minimum is.
/// Only ever lowers what stands.
void AllowCategoryLevel(const std::string& category, LogLevel level);
LogLevel EffectiveMinLevel(LogLevel minLevel, std::string_view category);

bool CaptureEngineLogsRequested();
int PauseFlushTimeoutMs();
int QuitFlushTimeoutMs();

/// Waits until all that was logged has reached the sinks, and they have written it. What fails is logged.
void Flush(LogDeadline until);
/// Writes what is left and lets the sinks go. The next record starts a new hub.
void Shutdown();

}

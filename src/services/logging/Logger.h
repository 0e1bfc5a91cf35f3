// Passes lines on to whoever ships them, such as the remote log. The essential ones go out in every build, the others
// in development builds. From any thread.
#pragma once

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"

#include <functional>
#include <string_view>

namespace Logger {

inline bool IsLogEnabled = Engine::isDevelopmentBuild;
inline bool IsLogDisabled() { return !IsLogEnabled; }

/// Called on the thread that logs; it may not log here itself. Once another or an empty one is set, the old one is no
/// longer running.
using LogMessageReceiver = std::function<void(std::string_view message, LogKind kind)>;
void SetOnLogMessageReceived(LogMessageReceiver receiver);

void LogEssential(std::string_view message, LogKind kind = LogKind::Log);
inline void Log(std::string_view message, LogKind kind = LogKind::Log)
{
    if (IsLogEnabled) LogEssential(message, kind);
}
inline void LogWarning(std::string_view message) { Log(message, LogKind::Warning); }
inline void LogError(std::string_view message) { Log(message, LogKind::Error); }

}

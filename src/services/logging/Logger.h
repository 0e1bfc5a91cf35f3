// Passes messages on to a receiver such as the remote log. Essential ones are passed on in every build, others in
// development builds only. May be used from any thread.
#pragma once

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"

#include <functional>
#include <string_view>

namespace Logger {

inline bool IsLogEnabled = Engine::isDevelopmentBuild;
inline bool IsLogDisabled() { return !IsLogEnabled; } // At rest: code that only prepares a message if it is logged

/// A function that receives the messages, on the thread that logs; it must not log here itself. When
/// SetOnLogMessageReceived returns, the old receiver isn't running any more.
using LogMessageReceiver = std::function<void(std::string_view message, LogKind kind)>;
void SetOnLogMessageReceived(LogMessageReceiver receiver);

void LogEssential(std::string_view message, LogKind kind = LogKind::Log);
inline void Log(std::string_view message, LogKind kind = LogKind::Log)
{
    if (IsLogEnabled) LogEssential(message, kind);
}
// At rest: messages about faults that the game can live with
inline void LogWarning(std::string_view message) { Log(message, LogKind::Warning); }
inline void LogError(std::string_view message) { Log(message, LogKind::Error); }

}

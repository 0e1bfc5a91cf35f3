// Messages of crash reporting itself, written to the engine's log. They don't cause reports.
#pragma once

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"

#include <string>
#include <string_view>

namespace QVCLog {

inline constexpr std::string_view prefix = "[QVCrashlytics] ";

inline void Info(std::string_view message)
{
    if constexpr (Engine::isDevelopmentBuild) Log::Info(std::string(prefix).append(message));
}
inline void Warn(std::string_view message) { Log::Warning(std::string(prefix).append(message)); }
inline void Error(std::string_view message) { Log::Error(std::string(prefix).append(message)); }

}

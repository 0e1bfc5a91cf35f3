// What crash reporting says of itself, on the engine's log. It makes no reports of its own lines.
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

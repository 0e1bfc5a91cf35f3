// Writes developers' messages of the services to the engine's log, with the class and function that wrote them:
// exceptions in every build, other messages in development builds only. May be used from any thread.
#pragma once

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/Text.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

namespace Debug {

constexpr bool IsDebugLogEnabled() { return Engine::isDevelopmentBuild; }

using Caller = std::source_location;
void Log(std::string_view message, Caller caller = Caller::current());
void LogError(std::string_view message, Caller caller = Caller::current());
void LogException(std::string_view message, Caller caller = Caller::current());
void LogException(const std::exception& exception, Caller caller = Caller::current());

/// A format text for a log line, and the place in the code from which it comes.
struct Format
{
    template <class T> Format(const T& format, Caller from = Caller::current()) : text(format), caller(from) {}
    std::string_view text;
    Caller caller;
};
void LogWith(const Format& format, std::span<const Text::Argument> arguments);
template <class... Args> void LogFormat(Format format, const Args&... args)
{
    if (!IsDebugLogEnabled()) return;
    const std::array<Text::Argument, sizeof...(Args)> arguments{Text::Argument(args)...};
    LogWith(format, arguments);
}
template <class... Args> void LogImportant(Format format, const Args&... args) { LogFormat(format, args...); }

/// Returns a log line: "QVLogs->Class->Method->>" and the message. Missing names are replaced by "NotFound".
std::string ParseLogMessage(std::string_view className, std::string_view methodName, std::string_view format,
                            std::span<const Text::Argument> arguments);
/// Writes a line to the log, without the device's id.
void PrintLogs(std::string line, LogKind kind = LogKind::Log);

/// Stores a server's reply in the services' data folder for developers, and replaces an earlier one with the same name.
/// False if it can't be written.
bool SaveServerResponse(const std::string& fileName, std::string data);

}

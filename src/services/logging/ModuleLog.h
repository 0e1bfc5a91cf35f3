// A logger for one category. It is cheap to copy, and may be used by several threads: it creates records and passes
// them to the log hub, which does the rest on another thread.
#pragma once

#include "engine/base/program/EngineOptions.h"
#include "services/logging/LogLevel.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

struct LogRecord;

/// The place in the code that logs.
struct LogCaller
{
    LogCaller(std::string_view memberName, std::string_view filePath, int lineNumber)
        : memberName(memberName), filePath(filePath), lineNumber(lineNumber)
    {}
    LogCaller(const std::source_location& where);

    std::string_view memberName;
    std::string_view filePath;
    int lineNumber;
};

class ModuleLog
{
public:
    explicit ModuleLog(std::string category) : m_category(std::move(category)) {}

    // Logs a message, in development builds only.
    void Trace(std::string_view message, LogCaller caller = std::source_location::current()) const
    {
        if constexpr (Engine::isDevelopmentBuild) Write(LogLevel::Trace, message, nullptr, caller);
    }
    void Debug(std::string_view message, LogCaller caller = std::source_location::current()) const
    {
        if constexpr (Engine::isDevelopmentBuild) Write(LogLevel::Debug, message, nullptr, caller);
    }
    void Info(std::string_view message, LogCaller caller = std::source_location::current()) const
    {
        if constexpr (Engine::isDevelopmentBuild) Write(LogLevel::Info, message, nullptr, caller);
    }
    void Warn(std::string_view message, LogCaller caller = std::source_location::current()) const
    {
        if constexpr (Engine::isDevelopmentBuild) Write(LogLevel::Warn, message, nullptr, caller);
    }

    // Logs an error, in every build.
    void Error(std::string_view message, const std::exception* error = nullptr,
               LogCaller caller = std::source_location::current()) const
    {
        Write(LogLevel::Error, message, error, caller);
    }
    void Write(LogLevel level, std::string_view message, const std::exception* error = nullptr,
               LogCaller caller = std::source_location::current()) const;

    /// Returns a logger for a subcategory: "Game" with the suffix "net" becomes "Game.net". A blank suffix changes
    /// nothing.
    ModuleLog WithSuffix(std::string_view suffix) const; // At rest: nothing calls this yet
    const std::string& Category() const { return m_category; }

private:
    LogRecord MakeRecord(LogLevel level, std::string_view message, const std::exception* error,
                         const LogCaller& caller) const;

    std::string m_category;
};

// The static logger of a package. A package declares its category in a class of its own, and logs through that class:
//
//     struct ShopLog : LogFacade<ShopLog>
//     {
//         static constexpr PackageLogCategory category{"Shop"};
//     };
//     ShopLog::Error("no prices");
#pragma once

#include "engine/data/Text.h"
#include "services/logging/LogScope.h"
#include "services/logging/ModuleLog.h"

#include <concepts>

namespace QVLogs {
ModuleLog CreateLogger(const std::string& category);
}

struct PackageLogCategory
{
    /// Names a category. Its information and warnings are written in development builds only, unless `isKeptInRelease`
    /// is set.
    consteval explicit PackageLogCategory(const char* name, bool isKeptInRelease = false,
                                          const std::source_location& facade = std::source_location::current())
        : name(name), isInfoWritten(Engine::isDevelopmentBuild || isKeptInRelease), file(facade.file_name()),
          line(static_cast<int>(facade.line()))
    {}

    const char* name;
    bool isInfoWritten;
    const char* file; // the source file of the facade; log records name it as the place from which they come
    int line;
};

template <class T>
concept IsNoText = !std::convertible_to<const T&, std::string_view>;

template <class Facade> class LogFacade
{
public:
    static const ModuleLog& Log()
    {
        /// Never deleted, since objects that are destroyed at the program's end may still log.
        static const auto* log = new ModuleLog(QVLogs::CreateLogger(Facade::category.name));
        return *log;
    }

    static void Trace(std::string_view message) { WriteInfo(LogLevel::Trace, "Trace", message); }
    static void Debug(std::string_view message) { WriteInfo(LogLevel::Debug, "Debug", message); }
    static void Info(std::string_view message) { WriteInfo(LogLevel::Info, "Info", message); }
    static void Warn(std::string_view message) { WriteInfo(LogLevel::Warn, "Warn", message); }
    static void Error(std::string_view message, const std::exception* error = nullptr)
    {
        Log().Error(message, error, Caller("Error"));
    }
    static void Error(std::string_view message, const std::exception& error) { Error(message, &error); }
    static void Exception(const std::exception* error) { Error(error ? error->what() : "", error); }
    static void Exception(const std::exception& error) { Exception(&error); }

    // Logs a value of any other type that a format can show.
    template <IsNoText T> static void Info(const T& value) { Info(Text::Argument(value).Show({})); }
    template <IsNoText T> static void Warn(const T& value) { Warn(Text::Argument(value).Show({})); }
    template <IsNoText T> static void Error(const T& value) { Error(Text::Argument(value).Show({})); }

    // At rest: nothing calls this yet
    static LogScope BeginScope(std::string_view scope) { return LogScope::Begin(scope); }

private:
    static LogCaller Caller(const char* member) { return {member, Facade::category.file, Facade::category.line}; }
    static void WriteInfo(LogLevel level, const char* member, std::string_view message)
    {
        if constexpr (Facade::category.isInfoWritten) Log().Write(level, message, nullptr, Caller(member));
    }
};

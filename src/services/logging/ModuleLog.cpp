/*
 * Turns each call on a logger into a complete record and hands it to the log hub. Write passes its
 * arguments through MakeRecord on the calling thread, so the time, the scope and the error's text
 * are those of the moment of logging. The caller's place arrives as a LogCaller.
 */
#include "services/logging/ModuleLog.h"

#include "engine/base/TypeName.h"
#include "engine/data/Text.h"
#include "services/logging/LogHub.h"
#include "services/logging/LogRecord.h"
#include "services/logging/LogScope.h"

/// Returns a function's own name: "Refresh" for "void Inbox::Refresh(int) const".
static std::string_view MemberOf(std::string_view function)
{
    function = function.substr(0, function.find('('));
    // For a name without a space or colon, such as "main", find_last_of returns npos; adding 1
    // wraps to 0, so the whole name is kept.
    return function.substr(function.find_last_of(" :") + 1);
}

LogCaller::LogCaller(const std::source_location& where)
    : memberName(MemberOf(where.function_name())), filePath(where.file_name()),
      lineNumber(static_cast<int>(where.line()))
{}

/// Returns the error's type and message, followed by those of the errors that it wraps.
static std::string WholeText(const std::exception& error)
{
    // The reference is to a polymorphic type, so typeid gives the type that was thrown, not
    // std::exception.
    std::string text = TypeName(typeid(error)) + ": " + error.what();
    try {
        // Does nothing if no error is wrapped, which ends the recursion. Otherwise the inner error
        // is thrown and caught just below, giving for example "A: x", then " ---> B: y" on the
        // next line.
        std::rethrow_if_nested(error);
    } catch (const std::exception& inner) {
        text += "\n ---> " + WholeText(inner);
    } catch (...) {
        text += "\n ---> something that is no error";
    }
    return text;
}

LogRecord ModuleLog::MakeRecord(LogLevel level, std::string_view message, const std::exception* error,
                                const LogCaller& caller) const
{
    LogRecord record;
    record.utcTimestamp = DateTime::UtcNow();
    record.level = level;
    record.category = m_category;
    record.message = message;
    record.scope = LogScope::Current();
    record.memberName = caller.memberName;
    // Keeps the file's name only: "src/ui/Inbox.cpp" becomes "Inbox.cpp". A path without a slash
    // stays whole.
    record.filePath = caller.filePath.substr(caller.filePath.find_last_of('/') + 1);
    record.lineNumber = caller.lineNumber;
    if (error) {
        record.exceptionMessage = error->what();
        record.exceptionStackTrace = WholeText(*error);
    }
    return record;
}

void ModuleLog::Write(LogLevel level, std::string_view message, const std::exception* error, LogCaller caller) const
{
    LogHub::Enqueue(MakeRecord(level, message, error, caller));
}

ModuleLog ModuleLog::WithSuffix(std::string_view suffix) const
{
    std::string trimmed = Text::Trim(suffix);
    return trimmed.empty() ? *this : ModuleLog(m_category + "." + trimmed);
}

/*
 * Turns each message into one line that names the calling class and method, both cut out of the
 * compiler's text for the calling function. The logging functions pass through Write, which finds
 * the names, then ParseLogMessage, which builds the line, and PrintLogs, which writes it. Server
 * replies take a separate way into files of their own.
 */
#include "services/logging/Debug.h"

#include "services/platform/Device.h"
#include "services/utilities/Util.h"

constexpr std::string_view prefix = "QVLogs";

static std::string_view NameOr(std::string_view name) { return name.empty() ? "NotFound" : name; }

/// Removes the last name from a text like "std::string Util::ReadFile", and returns it.
static std::string_view CutLastName(std::string_view& text)
{
    // From "void Util::ReadFile" the first call takes "ReadFile" and leaves "void Util", and the
    // second takes "Util". From "void Save" the second call gets an empty name, as the text then
    // ends with a space.
    size_t start = text.find_last_of(": *&>");
    std::string_view name = text.substr(start == std::string_view::npos ? 0 : start + 1);
    text.remove_suffix(name.size());
    while (text.ends_with(':')) text.remove_suffix(1);
    return name;
}

static void Write(LogKind kind, Debug::Caller caller, std::string_view format,
                  std::span<const Text::Argument> arguments)
{
    // Must go before the cut at the first '(', which would otherwise hit this bracket and lose the
    // name. The views below point into `whole`, so it has to outlive them.
    std::string whole = Text::Replace(caller.function_name(), "(anonymous namespace)::", "");
    std::string_view function = std::string_view(whole).substr(0, whole.find('('));
    std::string_view method = CutLastName(function), className = CutLastName(function);
    // name of the source file, which replaces the class for functions that belong to none
    std::string file = Util::GetFileName(caller.file_name(), false);
    Debug::PrintLogs(Debug::ParseLogMessage(className.empty() ? file : className, method, format, arguments), kind);
}

// The message is passed as an argument, not as the format, so braces in it aren't taken for
// placeholders.
void Debug::Log(std::string_view message, Caller caller) { LogFormat({"{0}", caller}, message); }
void Debug::LogError(std::string_view message, Caller caller)
{
    const Text::Argument argument(message);
    if (IsDebugLogEnabled()) Write(LogKind::Error, caller, "Error:{0}", {&argument, 1});
}
void Debug::LogException(std::string_view message, Caller caller)
{
    const Text::Argument argument(message);
    // Unlike LogError, this writes even when debug logging is off.
    Write(LogKind::Error, caller, "Exception:{0}", {&argument, 1});
}
void Debug::LogException(const std::exception& exception, Caller caller) { LogException(exception.what(), caller); }
void Debug::LogWith(const Format& format, std::span<const Text::Argument> arguments)
{
    Write(LogKind::Log, format.caller, format.text, arguments);
}

std::string Debug::ParseLogMessage(std::string_view className, std::string_view methodName, std::string_view format,
                                   std::span<const Text::Argument> arguments)
{
    std::optional<std::string> message = Text::FormatAll(format, arguments);
    // A format that doesn't fit its arguments still leaves a line in the log, with the format
    // itself.
    if (!message) return Text::Format("{0}->Exception->no argument fits the format {1}", prefix, format);
    return Text::Format("{0}->{1}->{2}->>{3}", prefix, NameOr(className), NameOr(methodName), *message);
}

void Debug::PrintLogs(std::string line, LogKind kind)
{
    // Must come before the write; the lines built in this file all pass through here.
    Device::HideId(line);
    ::Log::Write(kind, line);
}

bool Debug::SaveServerResponse(const std::string& fileName, std::string data)
{
    // With logging off there is nothing to save, which doesn't count as a failure.
    if (!IsDebugLogEnabled()) return true;
    std::string path = Util::CombinePersistancePath("Debug_Data/" + fileName);
    if (path.empty()) return false;
    // The new name ends in the current time, so writing alone wouldn't replace an earlier reply.
    Util::DeleteFileRegex(path);
    Device::HideId(data);
    return Util::WriteFile(path + "_" + Util::GetTimeStampWithDate() + ".txt", data);
}

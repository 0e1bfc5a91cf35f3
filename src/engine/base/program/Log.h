// The engine's own log: one line at a time, from any thread, to the console and to listeners.
#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class LogKind : int
{
    Error,
    Assert,
    Warning,
    Log,
    Exception
};

namespace Log {

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
/// Logs a caught exception. `stack` tells what is known of where it was thrown.
void Exception(std::string_view message, std::string_view stack = {});
void Write(LogKind kind, std::string_view message, std::string_view stack = {});

/// Receives the log's lines. It is called on the thread that writes the line, possibly on several at once.
using Listener = std::function<void(LogKind kind, std::string_view message, std::string_view stack)>;
int AddListener(Listener listener);
void RemoveListener(int id);
/// Decides which lines are logged: those for which it returns false are dropped. Called on the thread that writes the
/// line; an empty function removes the filter.
using Filter = std::function<bool(LogKind kind, std::string_view message, std::string_view stack)>;
void SetFilter(Filter filter);
/// Switches the lines on the console on or off. Listeners get all lines in either case.
void SetConsole(bool on);

}

/// A programmer's mistake: says what was wrong and ends the program.
[[noreturn]] void AssertFailed(const char* condition, const char* file, int line, std::string_view message);
#define ASSERT(condition, message) ((condition) ? void(0) : AssertFailed(#condition, __FILE__, __LINE__, (message)))

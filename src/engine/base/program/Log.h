// The engine's own log: one line at a time, from any thread, to the console and to whoever listens.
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
/// A caught exception; the stack text tells what is known of where it came from.
void Exception(std::string_view message, std::string_view stack = {});
void Write(LogKind kind, std::string_view message, std::string_view stack = {});

/// Called on the writing thread, possibly on several at once.
using Listener = std::function<void(LogKind kind, std::string_view message, std::string_view stack)>;
int AddListener(Listener listener);
void RemoveListener(int id);
/// Lines for which it says false go nowhere. Called on the writing thread like a listener; an empty one ends it.
using Filter = std::function<bool(LogKind kind, std::string_view message, std::string_view stack)>;
void SetFilter(Filter filter);
/// Lines still reach the listeners while the console is off.
void SetConsole(bool on);

}

/// A programmer's mistake: says what was wrong and ends the program.
[[noreturn]] void AssertFailed(const char* condition, const char* file, int line, std::string_view message);
#define ASSERT(condition, message) ((condition) ? void(0) : AssertFailed(#condition, __FILE__, __LINE__, (message)))

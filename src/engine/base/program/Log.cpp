/*
 * Sends each message through an optional filter, then to stderr and the listeners. The lock guards
 * only the exchange of shared pointers: writers take a snapshot, and changes to the listeners
 * replace the whole map. So filters and listeners run without the lock and may themselves log or
 * change the listeners.
 */
#include "engine/base/program/Log.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>

namespace Log {
namespace {

using Listeners = std::map<int, std::shared_ptr<const Log::Listener>>;

struct State
{
    std::mutex lock;
    // A published map is never changed, so a Write that is still going through it needs no lock.
    std::shared_ptr<const Listeners> listeners = std::make_shared<Listeners>();
    std::shared_ptr<const Log::Filter> filter;
    int lastId = 0;
    std::atomic<bool> isConsoleOn = true;
};
State& Get()
{
    // Never destroyed, so that static objects can still log while the program ends.
    static State* state = new State;
    return *state;
}

const char* Prefix(LogKind kind)
{
    switch (kind) {
    case LogKind::Error:
    case LogKind::Assert:
        return "error: ";
    case LogKind::Warning:
        return "warning: ";
    case LogKind::Exception:
        return "exception: ";
    case LogKind::Log:
        break;
    }
    return "";
}

}
}

void Log::Info(std::string_view message) { Write(LogKind::Log, message); }
void Log::Warning(std::string_view message) { Write(LogKind::Warning, message); }
void Log::Error(std::string_view message) { Write(LogKind::Error, message); }
void Log::Exception(std::string_view message, std::string_view stack) { Write(LogKind::Exception, message, stack); }

void Log::Write(LogKind kind, std::string_view message, std::string_view stack)
{
    State& state = Get();
    std::shared_ptr<const Listeners> listeners;
    std::shared_ptr<const Filter> filter;
    {
        std::lock_guard guard(state.lock);
        listeners = state.listeners;
        filter = state.filter;
    }
    // A message that the filter refuses reaches neither the console nor the listeners.
    if (filter && !(*filter)(kind, message, stack)) return;
    if (state.isConsoleOn) {
        // The line is built first and written in one call, so that messages from several threads
        // don't mix within it.
        std::string line = Prefix(kind) + std::string(message) + "\n";
        if (!stack.empty()) line += std::string(stack) + "\n";
        std::fwrite(line.data(), 1, line.size(), stderr);
    }
    for (const auto& [id, listener] : *listeners) (*listener)(kind, message, stack);
}

int Log::AddListener(Listener listener)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    auto changed = std::make_shared<Listeners>(*state.listeners);
    int id = ++state.lastId;
    changed->emplace(id, std::make_shared<const Listener>(std::move(listener)));
    state.listeners = std::move(changed);
    return id;
}

// A Write that took its snapshot earlier may still call the listener after this returns, so what
// the listener uses must live on until then. An unknown id changes nothing.
void Log::RemoveListener(int id)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    auto changed = std::make_shared<Listeners>(*state.listeners);
    changed->erase(id);
    state.listeners = std::move(changed);
}

void Log::SetFilter(Filter filter)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    // An empty filter is stored as null, which lets every message pass.
    state.filter = filter ? std::make_shared<const Filter>(std::move(filter)) : nullptr;
}

void Log::SetConsole(bool on) { Get().isConsoleOn = on; }

void AssertFailed(const char* condition, const char* file, int line, std::string_view message)
{
    // The console may have been switched off, and the program ends right after this message.
    Log::SetConsole(true);
    Log::Write(LogKind::Assert,
               std::string(file) + ":" + std::to_string(line) + ": " + std::string(message) + " (" + condition + ")");
    std::abort();
}

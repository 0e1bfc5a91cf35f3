#include "services/logging/LogHub.h"

#include "engine/Engine.h"
#include "engine/base/program/Log.h"
#include "services/logging/EngineLogCapture.h"
#include "services/logging/LogDispatcher.h"
#include "services/logging/LogRecord.h"
#include "services/logging/QVLogs.h"
#include "services/logging/filters/NativeLogExclusion.h"
#include "services/platform/Device.h"

#include <algorithm>
#include <deque>
#include <map>
#include <mutex>
#include <utility>

namespace {

using CategoryLevels = std::map<std::string, LogLevel, std::less<>>;

/// The log hub from an Initialize to its Shutdown. It is never deleted, since a thread may be about to log to it.
struct Hub
{
    explicit Hub(QVLogsConfig settings) : config(std::move(settings)) {}

    void Handle(LogRecord& record)
    {
        if (record.level < LogHub::EffectiveMinLevel(config.minLevel, record.category)) return;
        for (const auto& filter : config.filters)
            if (!filter->ShouldLog(record)) return;
        for (std::string* text : {&record.message, &record.exceptionMessage, &record.exceptionStackTrace})
            Device::HideId(*text);
        dispatcher.Dispatch(record);
    }

    const QVLogsConfig config;
    LogDispatcher dispatcher;
    std::unique_ptr<LogChannel> channel; // must be the last member, since the channel's thread uses the others
};

struct State
{
    std::mutex initLock;
    std::atomic<Hub*> hub = nullptr; // null before logging is initialised
    std::vector<std::unique_ptr<Hub>> hubs;
    bool endsWithEngine = false;
    bool isOver = false; // whether the engine has ended

    // locked by threads that change the categories' levels; threads that read them don't need it
    std::mutex categoryLock;
    std::atomic<const CategoryLevels*> categoryAllowed = nullptr;
    // all versions of the categories' levels; old ones are kept, since other threads may still read them
    std::deque<CategoryLevels> categoryMaps;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

LogDeadline DeadlineAfter(int milliseconds)
{
    return std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
}

void Report(std::string_view message)
{
    EngineLogCapture::Suppression quiet;
    Log::Exception(message);
}

void ShutDownWithEngine()
{
    LogHub::Shutdown();
    std::lock_guard guard(Get().initLock);
    Get().isOver = true;
}

}

void LogHub::Initialize(QVLogsConfig config)
{
    State& state = Get();
    std::lock_guard guard(state.initLock);
    if (state.hub.load() || state.isOver) return;
    if (!std::exchange(state.endsWithEngine, true)) Engine::AtEnd(ShutDownWithEngine);

    auto made = std::make_unique<Hub>(std::move(config));
    Hub& hub = *made;
    hub.dispatcher.SetSinks(hub.config.sinks);
    for (const auto& enricher : hub.config.enrichers) enricher->Register();
    hub.channel = std::make_unique<LogChannel>(hub.config.queueCapacity, hub.config.overflowPolicy,
                                               [&hub](LogRecord& record) { hub.Handle(record); });
    state.hubs.push_back(std::move(made));
    state.hub = &hub;
}

bool LogHub::IsInitialized() { return Get().hub.load() != nullptr; }

void LogHub::Enqueue(LogRecord record)
{
    Hub* hub = Get().hub;
    if (!hub) {
        QVLogs::EnsureInitializedIfNeeded();
        hub = Get().hub;
    }
    if (hub) hub->channel->TryEnqueue(std::move(record));
}

void LogHub::AddSink(std::shared_ptr<ILogSink> sink)
{
    if (Hub* hub = Get().hub) hub->dispatcher.AddSink(std::move(sink));
}
void LogHub::RemoveSink(const std::shared_ptr<ILogSink>& sink)
{
    if (Hub* hub = Get().hub) hub->dispatcher.RemoveSink(sink);
}

void LogHub::AllowCategoryLevel(const std::string& category, LogLevel level)
{
    if (category.empty()) return;
    State& state = Get();
    std::lock_guard guard(state.categoryLock);
    const CategoryLevels* current = state.categoryAllowed;
    CategoryLevels changed = current ? *current : CategoryLevels();
    auto [entry, isNew] = changed.emplace(category, level);
    if (!isNew && entry->second <= level) return;
    entry->second = level;
    state.categoryMaps.push_back(std::move(changed));
    state.categoryAllowed = &state.categoryMaps.back();
}

LogLevel LogHub::EffectiveMinLevel(LogLevel minLevel, std::string_view category)
{
    const CategoryLevels* allowed = Get().categoryAllowed;
    if (!allowed) return minLevel;
    while (!category.empty()) {
        auto found = allowed->find(category);
        if (found != allowed->end()) return std::min(found->second, minLevel);
        size_t dot = category.rfind('.');
        category = category.substr(0, dot == std::string_view::npos ? 0 : dot);
    }
    return minLevel;
}

bool LogHub::CaptureEngineLogsRequested()
{
    Hub* hub = Get().hub;
    return hub && hub->config.captureEngineLogs;
}

int LogHub::PauseFlushTimeoutMs()
{
    constexpr int fallback = QVLogsConfig::DefaultPauseFlushTimeoutMs;
    Hub* hub = Get().hub;
    return hub ? QVLogsConfig::ClampTimeoutMs(hub->config.pauseFlushTimeoutMs, fallback) : fallback;
}

int LogHub::QuitFlushTimeoutMs()
{
    constexpr int fallback = QVLogsConfig::DefaultQuitFlushTimeoutMs;
    Hub* hub = Get().hub;
    return hub ? QVLogsConfig::ClampTimeoutMs(hub->config.quitFlushTimeoutMs, fallback) : fallback;
}

void LogHub::Flush(LogDeadline until)
{
    Hub* hub = Get().hub;
    if (!hub) return;
    if (!hub->channel->Drain(until) || !hub->dispatcher.Flush(until)) Report("Flushing QV Logs was cut short.");
}

void LogHub::Shutdown()
{
    State& state = Get();
    Hub* hub = nullptr;
    {
        std::lock_guard guard(state.initLock);
        EngineLogCapture::Unhook();
        NativeLogExclusion::Uninstall();
        hub = state.hub.exchange(nullptr);
    }
    if (!hub) return;
    const QVLogsConfig& config = hub->config;
    int completeMs =
        QVLogsConfig::ClampTimeoutMs(config.shutdownCompleteTimeoutMs, QVLogsConfig::DefaultShutdownCompleteTimeoutMs);
    int flushMs = QVLogsConfig::ClampTimeoutMs(config.shutdownSinkFlushTimeoutMs,
                                               QVLogsConfig::DefaultShutdownSinkFlushTimeoutMs);
    if (!hub->channel->Complete(DeadlineAfter(completeMs)))
        Report("Timed out waiting for QV Logs shutdown channel completion.");
    else if (!hub->dispatcher.Flush(DeadlineAfter(flushMs)))
        Report("Flushing QV Logs was cut short.");
    hub->channel->Dispose();
    hub->dispatcher.DisposeSinks();
}

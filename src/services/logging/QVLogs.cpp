/*
 * Connects the public logging functions with the log hub, which holds the state of logging.
 * Functions that need a running hub go through EnsureInitializedIfNeeded, which starts it with the
 * default configuration unless automatic starting was turned off. The others pass straight to the
 * hub.
 */
#include "services/logging/QVLogs.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/LifecycleHost.h"
#include "services/logging/LogHub.h"
#include "services/logging/ModuleLog.h"
#include "services/logging/filters/NativeLogExclusion.h"
#include "services/logging/sinks/FileSink.h"

#include <atomic>

// Atomic, because loggers may be created on one thread while another changes the setting.
static std::atomic<bool> s_autoInitializeOnFirstLog = true;

void QVLogs::Initialize(const QVLogsConfig& config)
{
    LogHub::Initialize(config);
    LifecycleHost::EnsureExists(config.captureEngineLogs);
}

// Once logging runs, a configuration passed here is ignored: only the lifecycle host is ensured,
// with the setting that the hub reports.
void QVLogs::EnsureInitialized(const QVLogsConfig* config)
{
    if (IsInitialized())
        LifecycleHost::EnsureExists(LogHub::CaptureEngineLogsRequested());
    else
        Initialize(config ? *config : QVLogsConfig::CreateDefault());
}

void QVLogs::EnsureInitializedIfNeeded()
{
    // Fails only if logging hasn't started and automatic starting is off.
    ASSERT(IsInitialized() || s_autoInitializeOnFirstLog,
           "QV Logs is not initialized. Call QVLogs.Initialize(config), QVLogs.EnsureInitialized(), or set "
           "QVLogs.AutoInitializeOnFirstLog = true.");
    EnsureInitialized();
}

bool QVLogs::IsInitialized() { return LogHub::IsInitialized(); }
void QVLogs::SetAutoInitializeOnFirstLog(bool isOn) { s_autoInitializeOnFirstLog = isOn; }
bool QVLogs::AutoInitializeOnFirstLog() { return s_autoInitializeOnFirstLog; }

void QVLogs::AddSink(std::shared_ptr<ILogSink> sink)
{
    ASSERT(sink, "there is no log sink to add (sink)");
    EnsureInitializedIfNeeded();
    LogHub::AddSink(std::move(sink));
}
void QVLogs::RemoveSink(const std::shared_ptr<ILogSink>& sink) { LogHub::RemoveSink(sink); }

// Returns the sink as well as adding it, so that the caller can pass it to RemoveSink later.
std::shared_ptr<FileSink> QVLogs::AddDefaultFileSink(const FileSinkOptions& options)
{
    auto sink = std::make_shared<FileSink>(options);
    AddSink(sink);
    return sink;
}
std::shared_ptr<FileSink> QVLogs::AddDefaultFileSink() { return AddDefaultFileSink({}); }
// Makes a new sink at each call; it isn't the one that AddDefaultFileSink added.
std::shared_ptr<FileSink> QVLogs::GetDefaultFileSink() { return std::make_shared<FileSink>(FileSinkOptions{}); }

ModuleLog QVLogs::CreateLogger(const std::string& category)
{
    // Rejects a category of blanks only, but the category is used untrimmed below.
    ASSERT(!Text::Trim(category).empty(), "Category is required. (category)");
    EnsureInitializedIfNeeded();
    return ModuleLog(category);
}

void QVLogs::AllowCategoryLevel(const std::string& category, LogLevel level)
{
    ASSERT(!Text::Trim(category).empty(), "Category is required. (category)");
    LogHub::AllowCategoryLevel(category, level);
}

std::future<void> QVLogs::FlushAsync(LogDeadline until)
{
    // Shared, because this function returns while the background task may still need the promise.
    // The task's copy keeps it alive until the value is set.
    auto isDone = std::make_shared<std::promise<void>>();
    std::future<void> result = isDone->get_future();
    if (IsInitialized())
        ThreadPool::Run([until, isDone] {
            LogHub::Flush(until);
            isDone->set_value();
        });
    else
        isDone->set_value();
    // If logging hasn't started, the result is ready at once, so nobody waits for a flush that
    // never runs.
    return result;
}
void QVLogs::Shutdown() { LogHub::Shutdown(); }
std::map<std::string, int64_t> QVLogs::GetSuppressedCounts() { return NativeLogExclusion::GetSuppressedCounts(); }

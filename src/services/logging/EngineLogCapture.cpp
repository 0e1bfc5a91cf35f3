#include "services/logging/EngineLogCapture.h"

#include "services/logging/LogHub.h"
#include "services/logging/LogRecord.h"
#include "services/logging/LogScope.h"
#include "services/logging/QVLogsConfig.h"

#include <mutex>
#include <utility>

static constinit std::mutex s_hookLock;
static int s_listener = 0; // id of the listener in the engine's log; 0: there is none
static thread_local int t_suppressionDepth = 0;

static void OnEngineLog(LogKind kind, std::string_view message, std::string_view stack)
{
    if (t_suppressionDepth > 0 || !LogHub::IsInitialized()) return;
    EngineLogCapture::Suppression notWhatThisCauses;
    LogRecord record;
    record.utcTimestamp = DateTime::UtcNow();
    record.level = EngineLogCapture::MapLevel(kind);
    record.category = QVLogsConfig::DefaultEngineCategory;
    record.message = message;
    record.scope = LogScope::Current();
    if (kind == LogKind::Exception) {
        record.exceptionMessage = message;
        record.exceptionStackTrace = stack;
    }
    LogHub::Enqueue(std::move(record));
}

void EngineLogCapture::Hook()
{
    std::lock_guard guard(s_hookLock);
    if (s_listener == 0) s_listener = Log::AddListener(OnEngineLog);
}

void EngineLogCapture::Unhook()
{
    std::lock_guard guard(s_hookLock);
    if (s_listener != 0) Log::RemoveListener(std::exchange(s_listener, 0));
}

LogLevel EngineLogCapture::MapLevel(LogKind kind)
{
    switch (kind) {
    case LogKind::Error:
    case LogKind::Assert:
    case LogKind::Exception:
        return LogLevel::Error;
    case LogKind::Warning:
        return LogLevel::Warn;
    default:
        return LogLevel::Info;
    }
}

EngineLogCapture::Suppression::Suppression() { ++t_suppressionDepth; }
EngineLogCapture::Suppression::~Suppression() { --t_suppressionDepth; }

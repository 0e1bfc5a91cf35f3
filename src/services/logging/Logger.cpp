#include "services/logging/Logger.h"

#include <mutex>

static constinit std::mutex s_lock;
static Logger::LogMessageReceiver& Receiver()
{
    static auto* receiver = new Logger::LogMessageReceiver;
    return *receiver;
}

void Logger::SetOnLogMessageReceived(LogMessageReceiver receiver)
{
    std::lock_guard guard(s_lock);
    Receiver() = std::move(receiver);
}

void Logger::LogEssential(std::string_view message, LogKind kind)
{
    std::lock_guard guard(s_lock);
    if (Receiver()) Receiver()(message, kind);
}

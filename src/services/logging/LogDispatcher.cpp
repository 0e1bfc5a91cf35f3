#include "services/logging/LogDispatcher.h"

#include "engine/base/program/Log.h"
#include "services/logging/EngineLogCapture.h"

#include <algorithm>
#include <utility>

template <class Action> static void RunGuarded(const ILogSink& sink, Action action)
{
    try {
        action();
    } catch (const std::exception& error) {
        EngineLogCapture::Suppression quiet;
        Log::Exception(error.what(), "in the log sink " + sink.Name());
    }
}

LogDispatcher::Sinks LogDispatcher::Snapshot() const
{
    std::lock_guard guard(m_lock);
    return m_sinks;
}

void LogDispatcher::SetSinks(Sinks sinks)
{
    std::lock_guard guard(m_lock);
    m_sinks = std::move(sinks);
}

void LogDispatcher::AddSink(std::shared_ptr<ILogSink> sink)
{
    std::lock_guard guard(m_lock);
    if (sink && std::find(m_sinks.begin(), m_sinks.end(), sink) == m_sinks.end()) m_sinks.push_back(std::move(sink));
}

void LogDispatcher::RemoveSink(const std::shared_ptr<ILogSink>& sink)
{
    std::lock_guard guard(m_lock);
    auto first = std::find(m_sinks.begin(), m_sinks.end(), sink);
    if (first != m_sinks.end()) m_sinks.erase(first);
}

void LogDispatcher::Dispatch(const LogRecord& record)
{
    for (const auto& sink : Snapshot()) RunGuarded(*sink, [&] { sink->Write(record); });
}

bool LogDispatcher::Flush(LogDeadline until)
{
    bool isFirst = true;
    for (const auto& sink : Snapshot()) {
        if (!std::exchange(isFirst, false) && std::chrono::steady_clock::now() >= until) return false;
        RunGuarded(*sink, [&] { sink->Flush(until); });
    }
    return true;
}

void LogDispatcher::DisposeSinks()
{
    Sinks sinks;
    {
        std::lock_guard guard(m_lock);
        sinks.swap(m_sinks);
    }
    for (const auto& sink : sinks) RunGuarded(*sink, [&] { sink->Dispose(); });
}

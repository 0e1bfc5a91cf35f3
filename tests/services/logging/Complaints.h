// Collects the log's errors and warnings during its lifetime, one line each.
#pragma once

#include "engine/base/program/Log.h"
#include "services/logging/QVLogs.h"

#include <mutex>
#include <string>

class Complaints
{
public:
    ~Complaints() { Log::RemoveListener(m_listener); }

    /// Returns what was logged so far. The log is written by another thread, so this waits for it.
    std::string Heard()
    {
        QVLogs::FlushAsync().wait();
        std::lock_guard guard(m_lock);
        return m_heard;
    }

private:
    std::mutex m_lock;
    std::string m_heard;
    int m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view) {
        std::lock_guard guard(m_lock);
        if (kind != LogKind::Log) m_heard += std::string(message) + "\n";
    });
};

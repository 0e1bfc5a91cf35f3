// Sends the messages of Logger to a log server that uses the Loki push protocol. It keeps a limited queue in memory and
// sends a batch now and then; messages that can't be sent are lost. Belongs to an object of its own that survives every
// scene load.
#pragma once

#include "engine/base/program/Log.h"
#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct WebRequest;

struct RemoteLoggerConfig
{
    std::string pushUrl;
    std::string tenantId; // the name under which the lines are stored, on servers that serve several customers
    std::string user, password;
    std::string app = "qv-logs";
    std::string environment = "dev";
    size_t batchSize = 50;
    float flushIntervalSeconds = 5.0f;
    size_t maxQueueSize = 2000; // limit for waiting lines; if there are more, the oldest ones are deleted
    float requestTimeoutSeconds = 15.0f;
};

class QVRemoteLogger : public Component
{
public:
    /// Starts to collect and send lines, to the address in the build's settings. Without one, nothing is collected.
    static void Start();
    static void Start(RemoteLoggerConfig config);

    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    struct LogEntry
    {
        int64_t timestampNanos;
        LogKind level;
        std::string message;
    };
    void Log(std::string_view message, LogKind level); // may be called from any thread
    Routine FlushNowAndThen();
    Routine FlushQueuedLogs();
    std::vector<LogEntry> DrainBatch();
    /// Returns a request with the next messages; absent if there are none.
    std::optional<WebRequest> NextRequest();
    std::string BuildPayload(const std::vector<LogEntry>& batch) const;

    RemoteLoggerConfig m_config;
    std::mutex m_lock;
    std::deque<LogEntry> m_pendingLogs; // messages that aren't sent yet; guarded by the lock
};

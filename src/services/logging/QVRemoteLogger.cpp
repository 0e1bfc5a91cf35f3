/*
 * Collects messages from any thread in a queue and sends them in batches as JSON. Log fills the
 * queue; the timed routine, a pause and the game's end each take a batch through NextRequest. A
 * batch leaves the queue before it is sent, so two senders never send the same entry, and a failed
 * request isn't repeated.
 */
#include "services/logging/QVRemoteLogger.h"

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Scenes.h"
#include "services/logging/Logger.h"
#include "services/logging/filters/PiiRedactionFilter.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

void QVRemoteLogger::Start()
{
    const ServiceSettings& settings = ServiceSettings::Get();
    if (settings.remoteLogUrl.empty()) return;
    Start({.pushUrl = settings.remoteLogUrl,
           .tenantId = settings.remoteLogTenant,
           .user = settings.remoteLogUser,
           .password = settings.remoteLogPassword});
}

void QVRemoteLogger::Start(RemoteLoggerConfig config)
{
    SceneObject& object = SceneObject::Create("[QVRemoteLogger]");
    Scenes::KeepAcrossLoads(object);
    auto& logger = object.Add<QVRemoteLogger>();
    // The configuration must be in place before the routine starts, which reads its interval from
    // it, and before messages arrive, which are checked against the queue's limit.
    logger.m_config = std::move(config);
    logger.StartRoutine(logger.FlushNowAndThen());
    Logger::SetOnLogMessageReceived([&logger](std::string_view message, LogKind kind) { logger.Log(message, kind); });
}

// The callback holds a reference to this component, so it must be removed before the component is
// gone.
void QVRemoteLogger::OnDestroyed() { Logger::SetOnLogMessageReceived({}); }

void QVRemoteLogger::Log(std::string_view message, LogKind level)
{
    // A message that seems to contain a secret is dropped entirely, before it gets into the queue.
    if (PiiRedactionFilter::HasSecret(message)) return;
    // A tick is 100 nanoseconds: one second after the Unix epoch is 10,000,000 ticks, which gives
    // 1,000,000,000.
    LogEntry entry{(DateTime::UtcNow() - DateTime::FromUnixSeconds(0)).Ticks() * 100, level, std::string(message)};
    Device::HideId(entry.message);
    // Taken only now, so that threads don't wait for each other while the text is copied and the
    // device's ID hidden.
    std::lock_guard guard(m_lock);
    if (m_pendingLogs.size() >= m_config.maxQueueSize) m_pendingLogs.pop_front();
    m_pendingLogs.push_back(std::move(entry));
}

static void Report(const WebResponse& response)
{
    if (!response.IsSuccess()) Log::Info("[QVRemoteLogger] Response Error: " + response.message);
}

void QVRemoteLogger::OnPause(bool isPaused)
{
    // Sends a batch at once instead of waiting for the next interval. This may overlap with a
    // timed request.
    if (isPaused) StartRoutine(FlushQueuedLogs());
}

void QVRemoteLogger::OnQuit()
{
    // Takes a single batch, so at most batchSize messages are sent at the end.
    std::optional<WebRequest> request = NextRequest();
    if (!request) return;
    // the game's end waits for the server's answer, since no later frame could handle it
    request->timeoutSeconds = 1.0f;
    Report(request->SendAndWait());
}

Routine QVRemoteLogger::FlushNowAndThen()
{
    for (;;) {
        co_await RealSeconds(m_config.flushIntervalSeconds);
        // Waits for the answer before the next interval begins, so the requests of this loop don't
        // overlap.
        co_await FlushQueuedLogs();
    }
}

std::vector<QVRemoteLogger::LogEntry> QVRemoteLogger::DrainBatch()
{
    std::lock_guard guard(m_lock);
    // Limited to what is there, so that the end stays within the queue. With a batch size of 50,
    // 120 messages leave in batches of 50, 50 and 20.
    auto end = m_pendingLogs.begin() + static_cast<ptrdiff_t>(std::min(m_config.batchSize, m_pendingLogs.size()));
    std::vector<LogEntry> batch(std::make_move_iterator(m_pendingLogs.begin()), std::make_move_iterator(end));
    // The entries were moved from, so they must be erased under the same lock, before another
    // thread sees their emptied texts.
    m_pendingLogs.erase(m_pendingLogs.begin(), end);
    return batch;
}

std::optional<WebRequest> QVRemoteLogger::NextRequest()
{
    std::vector<LogEntry> batch = DrainBatch();
    if (batch.empty()) return std::nullopt;
    WebRequest request = WebRequest::Post(m_config.pushUrl, BuildPayload(batch), "application/json");
    request.timeoutSeconds = m_config.requestTimeoutSeconds;
    if (!m_config.tenantId.empty()) request.headers.Add("X-Scope-OrgID", m_config.tenantId);
    if (!m_config.user.empty())
        request.headers.Add("Authorization", "Basic " + Encoding::ToBase64(m_config.user + ":" + m_config.password));
    return request;
}

Routine QVRemoteLogger::FlushQueuedLogs()
{
    std::optional<WebRequest> request = NextRequest();
    if (!request) co_return;
    auto transfer = request->Send();
    co_await transfer->Finished();
    Report(transfer->Response());
}

static const char* NameOf(LogKind level)
{
    switch (level) {
    case LogKind::Error:
        return "error";
    case LogKind::Assert:
        return "assert";
    case LogKind::Warning:
        return "warning";
    case LogKind::Exception:
        return "exception";
    default:
        return "log";
    }
}

std::string QVRemoteLogger::BuildPayload(const std::vector<LogEntry>& batch) const
{
    std::string platform = Device::PlatformName();
    Json values = Json::List();
    for (const LogEntry& entry : batch) {
        // Each line is a JSON object written as text, which then becomes a string inside the outer
        // JSON.
        Json line = Json::Members{{"level", NameOf(entry.level)},
                                  {"msg", entry.message},
                                  {"platform", platform},
                                  {"device_id", Device::IdForLogs()},
                                  {"build_version", DeviceInfoManager::GetBuildVersion()},
                                  {"is_editor", DeviceInfoManager::isEditor}};
        // The time is a string, as the protocol demands; a JSON number read as a double couldn't
        // hold so many nanoseconds exactly.
        values.Add(Json::Items{std::to_string(entry.timestampNanos), line.Write()});
    }
    // The labels apply to the whole batch, so one stream is enough. Details of single messages,
    // such as the level, are in the lines.
    Json labels = Json::Members{{"app", m_config.app},
                                {"env", m_config.environment},
                                {"platform", platform},
                                {"version", Device::BuildVersion()}};
    Json stream = Json::Members{{"stream", std::move(labels)}, {"values", std::move(values)}};
    return Json(Json::Members{{"streams", Json::Items{std::move(stream)}}}).Write();
}

void QVRemoteLogger::Describe(Fields& f) { SKIPPED(f, *this); } // leaves this object out of the saved states of fights

#include "services/crashreports/HttpCrashlyticsHandler.h"

#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Component.h"
#include "services/crashreports/QVCLog.h"

#include <algorithm>

constexpr const char* queueFile = "qv_crashlytics_queue.json";

HttpCrashlyticsHandler::HttpCrashlyticsHandler(std::string endpoint, float retrySeconds)
    : m_endpoint(std::move(endpoint)), m_retrySeconds(retrySeconds)
{}

void HttpCrashlyticsHandler::Initialize(Component& host)
{
    if (auto kept = KeptFiles::ReadRecord<std::vector<CrashReport>>(Storage::PathOf(queueFile)))
        Change([&](auto& pending) { pending.insert(pending.begin(), kept->begin(), kept->end()); });
    if (!m_endpoint.empty()) host.StartRoutine(SendAll());
}

void HttpCrashlyticsHandler::OnReport(const CrashReport& report)
{
    Change([&](auto& pending) { pending.push_back(report); });
    KeptFiles::Finish(); // waits until the report is on the disk, since the files of the crash are deleted after this
}

/// Returns the report in the form in which it is sent and stored.
static Json ToSend(const CrashReport& report)
{
    Json json = ToJson(report, EnumStyle::Names);
    json.Set("isFatal", report.isFatal ? "true" : "false"); // a text, not a bool, since the service expects one
    return json;
}

void HttpCrashlyticsHandler::Change(const std::function<void(std::deque<CrashReport>&)>& change)
{
    std::lock_guard guard(m_lock);
    change(m_pending);
    while (m_pending.size() > mostReports) m_pending.pop_front();
    m_hasPending = !m_pending.empty();
    Json kept = Json::List();
    for (const CrashReport& report : m_pending) kept.Add(ToSend(report));
    KeptFiles::Write(Storage::PathOf(queueFile), kept.Write());
}

CrashReport HttpCrashlyticsHandler::Next() const
{
    std::lock_guard guard(m_lock);
    return m_pending.front();
}

Routine HttpCrashlyticsHandler::SendAll()
{
    for (;;) {
        co_await Until([this] { return m_hasPending && m_maySend; });
        CrashReport report = Next();
        WebRequest request = WebRequest::Post(m_endpoint, ToSend(report).Write(), "application/json");
        request.headers.Add("X-QV-Report-Id", report.id);
        request.headers.Add("X-QV-App-Version", report.appVersion);
        request.headers.Add("X-QV-Platform", report.platform);
        request.timeoutSeconds = 20.0f;
        auto transfer = request.Send();
        co_await transfer->Finished();
        const WebResponse& response = transfer->Response();
        if (!response.IsSuccess())
            QVCLog::Warn("HttpCrashlyticsHandler: POST failed [" + std::to_string(response.status) + "] " +
                         response.message);
        // The report is done with if the service has accepted it, or refused it for good.
        if (response.IsSuccess() || !response.IsWorthAnotherTry())
            Change([&](auto& pending) { std::erase_if(pending, [&](auto& kept) { return kept.id == report.id; }); });
        else
            co_await RealSeconds(m_retrySeconds);
    }
}

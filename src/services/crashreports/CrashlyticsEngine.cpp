/*
 * Takes a report through its stages: the context's state is filled in, the beforeSend hook and the
 * filters decide, and a wanted report gets its id, time and device data before the handlers
 * receive it on the thread pool. Record and RecordNativeCrash are the two entrances and share
 * IsWanted and Dispatch. The hook, the filters and the handlers' work run inside Guarded, so a
 * std::exception from one of them doesn't stop the rest.
 */
#include "services/crashreports/CrashlyticsEngine.h"

#include "engine/data/DateTime.h"
#include "engine/net/ThreadPool.h"
#include "services/crashreports/CrashContext.h"
#include "services/crashreports/ICrashlyticsHandler.h"
#include "services/crashreports/QVCLog.h"
#include "services/crashreports/ReportFilters.h"
#include "services/platform/Device.h"

static CrashReport CaptureEnvironment()
{
    CrashReport environment;
    environment.appVersion = Device::BuildVersion();
    environment.platform = Device::PlatformName();
    environment.osVersion = Device::OperatingSystem();
    environment.deviceModel = Device::Model();
    environment.sessionId = Device::NewId();
    return environment;
}

// The filters and the switch read m_config, not the parameter, which has been moved from by then;
// this relies on m_config being declared before them.
CrashlyticsEngine::CrashlyticsEngine(QVCrashlyticsConfig config, const CrashContext& context)
    : m_config(std::move(config)), m_context(context), m_environment(CaptureEnvironment()),
      m_filters{std::make_shared<SeverityFilter>(m_config.minimumSeverity),
                std::make_shared<DeduplicationFilter>(m_config.dedupWindow),
                std::make_shared<RateLimitFilter>(m_config.maxReportsPerMinute)},
      m_collectionEnabled(m_config.collectionEnabled)
{
    m_filters.insert(m_filters.end(), m_config.filters.begin(), m_config.filters.end());
}

/// Does a part of the work on a report. If it fails, only the result of this part is lost, and the failure is logged.
template <class Work> static void Guarded(const std::string& what, Work work)
{
    try {
        work();
    } catch (const std::exception& failure) {
        // The prefix that QVCLog adds keeps this line from becoming a report itself, which could
        // fail in the same way again.
        QVCLog::Error(what + " threw: " + failure.what());
    }
}

void CrashlyticsEngine::SetCollectionEnabled(bool isEnabled)
{
    m_collectionEnabled = isEnabled;
    for (const auto& handler : m_config.handlers)
        Guarded("Handler '" + handler->Name() + "' in SetCollectionEnabled",
                [&] { handler->SetCollectionEnabled(isEnabled); });
}

void CrashlyticsEngine::InitializeHandlers(Component& host)
{
    // Handlers learn whether they may send before Initialize, where a handler may already start
    // sending stored reports.
    SetCollectionEnabled(m_collectionEnabled);
    for (const auto& handler : m_config.handlers)
        Guarded("Handler '" + handler->Name() + "' in Initialize", [&] { handler->Initialize(host); });
}

void CrashlyticsEngine::Record(CrashReport report)
{
    if (!m_collectionEnabled) return;
    m_context.FillIn(report);
    if (IsWanted(report)) Dispatch(std::move(report), {});
}

void CrashlyticsEngine::RecordNativeCrash(CrashReport report, std::function<void()> done)
{
    m_context.FillIn(report);
    // removes the breadcrumbs: they tell what has happened since the game's start, not before the crash
    report.breadcrumbs.clear();
    // `done` must run on both paths, since the caller deletes the crash file in it. A rejected
    // report calls it at once on this thread.
    if (m_collectionEnabled && IsWanted(report))
        Dispatch(std::move(report), std::move(done));
    else
        done();
}

bool CrashlyticsEngine::IsWanted(CrashReport& report)
{
    // Starts as a copy, so that a missing or throwing hook leaves the report as it was; only an
    // empty result from the hook rejects it.
    std::optional<CrashReport> kept = report;
    if (m_config.beforeSend) Guarded("BeforeSend", [&] { kept = m_config.beforeSend(report); });
    if (!kept) return false;
    report = std::move(*kept);
    bool isWanted = true;
    // A filter that throws leaves isWanted unchanged and so rejects nothing. After the first
    // refusal, the later filters aren't asked.
    for (const auto& filter : m_filters)
        Guarded("A filter", [&] { isWanted = isWanted && filter->ShouldAllow(report); });
    return isWanted;
}

static void HideIds(CrashReport& report)
{
    for (std::string* text : {&report.message, &report.stackTrace, &report.userId}) Device::HideId(*text);
    for (std::string& crumb : report.breadcrumbs) Device::HideId(crumb);
    for (auto& [key, value] : report.customKeys) Device::HideId(value);
}

void CrashlyticsEngine::Dispatch(CrashReport report, std::function<void()> done)
{
    report.id = Device::NewId();
    if (report.timestamp.empty()) report.timestamp = DateTime::UtcNow().ToText("O");
    // These values describe the current run, even for a crash of the previous one; the text of a
    // native crash begins with the version that crashed.
    for (auto member : {&CrashReport::appVersion, &CrashReport::platform, &CrashReport::osVersion,
                        &CrashReport::deviceModel, &CrashReport::sessionId})
        report.*member = m_environment.*member;
    // Comes after the hook and the filters, so that texts changed by the hook are covered too.
    HideIds(report);
    ThreadPool::Run([handlers = m_config.handlers, report = std::move(report), done = std::move(done)] {
        for (const auto& handler : handlers)
            Guarded("Handler '" + handler->Name() + "' in OnReport", [&] { handler->OnReport(report); });
        // Runs after every handler has returned, so a crash file outlives the handlers' work on
        // its report.
        if (done) done();
    });
}

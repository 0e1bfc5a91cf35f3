/*
 * Passes each message on twice: first to the game's log, then with the current time to the crash
 * reporter's listener, which may hold it back. The functions keep no state of their own; the
 * limits on repeated reports lie in the listener.
 */
#include "services/analytics/pipeline/QVALog.h"

#include "engine/data/DateTime.h"
#include "services/analytics/pipeline/QVACrashlyticsDiagnosticsListener.h"
#include "services/logging/LogFacade.h"

namespace {

// The log hub writes these lines to the game's log files, so there is no file for them alone.
struct AnalyticsLog : LogFacade<AnalyticsLog>
{
    static constexpr PackageLogCategory category{"QVAnalytics"};
};

// Gives lines such as "[EventStore.Insert] the disk is full".
std::string Line(std::string_view scope, std::string_view message) { return Text::Format("[{0}] {1}", scope, message); }
// The listener's windows are in milliseconds too, so the unit must not change here alone.
int64_t NowInMilliseconds() { return DateTime::UtcNow().UnixMilliseconds(); }
QVACrashlyticsDiagnosticsListener& CrashReports() { return QVACrashlyticsDiagnosticsListener::Get(); }

}

void QVALog::Trace(std::string_view scope, std::string_view details)
{
    AnalyticsLog::Trace(Line(scope, details));
    CrashReports().OnTrace(scope, details, NowInMilliseconds());
}

void QVALog::Warn(std::string_view scope, std::string_view message)
{
    AnalyticsLog::Warn(Line(scope, message));
    CrashReports().OnError(scope, message, ErrorSeverity::Warning, NowInMilliseconds());
}

void QVALog::Error(std::string_view scope, std::string_view message)
{
    AnalyticsLog::Error(Line(scope, message));
    CrashReports().OnError(scope, message, ErrorSeverity::Error, NowInMilliseconds());
}

// The log line has only the main fields; the listener gets the whole report, including the
// attempts and the last event's Seq.
void QVALog::Quarantine(const QuarantineReport& report)
{
    AnalyticsLog::Error(Text::Format("[Quarantine] status={0} host={1} batch={2} events={3} bytes={4} firstEvent={5} "
                                     "reason={6}",
                                     report.HttpStatus, report.EndpointHost, report.BatchId, report.EventCount,
                                     report.PayloadBytes, report.FirstEventName, report.ReasonTruncated));
    CrashReports().OnQuarantine(report, NowInMilliseconds());
}

/*
 * Filters traces, errors and refused batches before they reach the crash reporter. Each report
 * gets a key, and Pass decides by that key and a time window whether it goes out or is only
 * counted. Texts that go out as breadcrumbs or errors are redacted and cut first. The table of
 * seen keys is shared by all kinds of reports and guarded by m_lock.
 */
#include "services/analytics/pipeline/QVACrashlyticsDiagnosticsListener.h"

#include "engine/data/Text.h"
#include "services/crashreports/QVCrashlytics.h"

#include <re2/re2.h>

constexpr int64_t second = 1000, minute = 60 * second;

/// Removes secrets and ids that a server's message may contain.
static std::string Redacted(std::string text)
{
    // A value ends at a blank, &, ;, comma or quote: "userId=42&x=1" becomes
    // "userId=[REDACTED]&x=1". The header loses the rest of its line.
    static const RE2 value(R"((token=|deviceId=|userId=)[^\s&;,"]*)"), header(R"(Authorization:[^\r\n]*)");
    RE2::GlobalReplace(&text, header, "Authorization:[REDACTED]");
    RE2::GlobalReplace(&text, value, "\\1[REDACTED]");
    return text;
}

// Cuts after redacting, since the replacement can be longer than the value and would otherwise
// exceed the limit.
static std::string Shortened(std::string text)
{
    constexpr size_t longest = 512;
    return Text::Substring(Redacted(std::move(text)), 0, longest);
}

// Each digit becomes one #, so "HTTP 503" and "HTTP 500" both give "http ###", while numbers of
// different length still make different keys.
static std::string Fingerprint(std::string_view kind, std::string_view scope, std::string_view message)
{
    std::string text = Text::Format("{0}|{1}|{2}", kind, scope, Text::ToLower(message));
    for (char& letter : text)
        if (letter >= '0' && letter <= '9') letter = '#';
    return text;
}

static const char* CategoryOf(std::string_view scope)
{
    if (Text::Contains(scope, "HttpTransport") || Text::Contains(scope, "RemoteConfig")) return ErrorCategory::Network;
    return Text::Contains(scope, "EventStore") ? ErrorCategory::Platform : ErrorCategory::Unknown;
}

/// Returns the only object of this class. It has no test of its own, since QVCrashlytics::SendTestReport tests the
/// connection that it uses.
QVACrashlyticsDiagnosticsListener& QVACrashlyticsDiagnosticsListener::Get()
{
    // Never deleted, so that other threads can still report while the program ends.
    static auto& listener = *new QVACrashlyticsDiagnosticsListener;
    return listener;
}

// The first report of a key returns 0, which also means "send": callers must test whether there is
// a value, not the number. With a window of 120 s and reports at 0, 50, 90 and 130 s, the second
// and third are held back, and the fourth returns 2.
std::optional<int> QVACrashlyticsDiagnosticsListener::Pass(const std::string& fingerprint, int64_t window, int64_t now)
{
    std::lock_guard guard(m_lock);
    const auto [seen, isNew] = m_seen.try_emplace(fingerprint, Seen{now, 0});
    if (isNew) return 0;
    // The time isn't renewed here, so a constant stream of reports still gets one through after
    // each window.
    if (now - seen->second.at < window) return ++seen->second.suppressed, std::nullopt;
    return std::exchange(seen->second, Seen{now, 0}).suppressed;
}

void QVACrashlyticsDiagnosticsListener::OnTrace(std::string_view scope, std::string_view details, int64_t now)
{
    // The key is the scope alone, so different details within ten seconds are held back too.
    if (Pass("Trace|" + std::string(scope), 10 * second, now))
        QVCrashlytics::AddBreadcrumb(Shortened(std::string(details)), std::string(scope));
}

void QVACrashlyticsDiagnosticsListener::OnError(std::string_view scope, std::string_view message,
                                                ErrorSeverity severity, int64_t now)
{
    const int64_t window = severity == ErrorSeverity::Warning ? 5 * minute : 2 * minute;
    // The severity is part of the key, so a warning doesn't hold back an error with the same text.
    if (Pass(Fingerprint(EnumText(severity), scope, message), window, now))
        QVCrashlytics::RecordError(Shortened(Text::Format("[{0}] {1}", scope, message)), CategoryOf(scope), severity);
}

void QVACrashlyticsDiagnosticsListener::OnQuarantine(const QuarantineReport& report, int64_t now)
{
    const std::string status = std::to_string(report.HttpStatus);
    const std::string kind = Text::Format("Quarantine|{0}|{1}", status, report.EndpointHost);
    // The status stays outside Fingerprint, which would mask its digits: refusals with 400 and 413
    // are counted apart.
    const std::optional<int> suppressed = Pass(kind + Fingerprint("", "", report.ReasonTruncated), 5 * minute, now);
    if (!suppressed) return;
    const std::string reason = Shortened(report.ReasonTruncated);
    // The keys are set before RecordError, so that they are in place when the error is recorded.
    for (const auto& [key, value] : std::initializer_list<std::pair<const char*, std::string>>{
             {"qva_http_status", status},
             {"qva_endpoint_host", report.EndpointHost},
             {"qva_batch_id", report.BatchId},
             {"qva_event_count", std::to_string(report.EventCount)},
             {"qva_payload_bytes", std::to_string(report.PayloadBytes)},
             {"qva_first_event", report.FirstEventName},
             {"qva_first_subevent", Redacted(report.FirstSubeventTruncated)},
             {"qva_last_event_seq", std::to_string(report.LastEventSeq)},
             {"qva_attempts", std::to_string(report.Attempts)},
             {"qva_quarantine_dedupe_count", std::to_string(*suppressed)},
             {"qva_quarantine_reason", reason}})
        QVCrashlytics::SetCustomKey(key, value);
    QVCrashlytics::AddBreadcrumb(
        Shortened(Text::Format("quarantine status={0} host={1} batch={2} count={3} reason={4}", status,
                               report.EndpointHost, report.BatchId, report.EventCount, reason)),
        "QVAnalytics.Quarantine");
    QVCrashlytics::RecordError(
        Shortened(Text::Format("[QVAnalytics.Quarantine] {0} @ {1}: {2} (events={3}, batch={4}, suppressed={5})",
                               status, report.EndpointHost, reason, report.EventCount, report.BatchId, *suppressed)),
        ErrorCategory::Network);
}

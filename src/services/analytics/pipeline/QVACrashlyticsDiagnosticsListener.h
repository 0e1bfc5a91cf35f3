// Tells the crash reporter of trouble with the analytics service. The same trouble, whatever numbers it names, is told
// once in a while only, so that a failure that comes again and again doesn't bury all others. From any thread.
#pragma once

#include "services/analytics/pipeline/QVALog.h"
#include "services/crashreports/CrashReport.h"

#include <map>
#include <mutex>

class QVACrashlyticsDiagnosticsListener
{
public:
    static QVACrashlyticsDiagnosticsListener& Get();

    void OnTrace(std::string_view scope, std::string_view details, int64_t now);
    void OnError(std::string_view scope, std::string_view message, ErrorSeverity severity, int64_t now);
    void OnQuarantine(const QuarantineReport& report, int64_t now);

private:
    /// Times are milliseconds. How often it was held back since the last time; absent while it is too early.
    std::optional<int> Pass(const std::string& fingerprint, int64_t window, int64_t now);

    struct Seen
    {
        int64_t at;
        int suppressed;
    };
    std::mutex m_lock;
    std::map<std::string, Seen, std::less<>> m_seen;
};

// Reports problems with the analytics service to the crash reporter. The same problem is only reported once in a while,
// even if the numbers in its text differ, so that a repeated failure doesn't bury all others. May be used from any
// thread.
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
    /// Returns how many equal reports were held back since the last one was sent; absent if it is too early for another
    /// one. Times are in milliseconds.
    std::optional<int> Pass(const std::string& fingerprint, int64_t window, int64_t now);

    struct Seen
    {
        int64_t at;
        int suppressed;
    };
    std::mutex m_lock;
    std::map<std::string, Seen, std::less<>> m_seen;
};

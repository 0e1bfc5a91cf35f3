// The settings for error reports, which are passed to QVCrashlytics once.
#pragma once

#include "services/crashreports/CrashReport.h"

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

class ICrashlyticsHandler;
class IReportFilter;

/// What is reported automatically. The values are flags.
struct CaptureMode
{
    enum : int
    {
        None = 0,
        /// Exceptions that ended a component's function, a routine or an action, as the engine logs them.
        UnhandledExceptions = 1,
        EngineLogErrors = 2,
        EngineLogWarnings = 4,
        NativeCrashRecovery = 8,  // crashes that ended the game before its last start
        AppDomainExceptions = 16, // exceptions that nothing catches, so that they end the program
        All = UnhandledExceptions | EngineLogErrors | NativeCrashRecovery | AppDomainExceptions
    };
};

struct QVCrashlyticsConfig
{
    int captureMode = CaptureMode::UnhandledExceptions | CaptureMode::NativeCrashRecovery;
    bool reportUncaughtExceptionsAsFatal = true;
    bool collectionEnabled = true;
    ErrorSeverity minimumSeverity = ErrorSeverity::Warning;
    int maxReportsPerMinute = 30;
    std::chrono::milliseconds dedupWindow = std::chrono::seconds(10);
    int breadcrumbCapacity = 128;
    bool autoContext = true; // whether scenes, pauses and focus are recorded as breadcrumbs
    /// Called for every report before all filters; may change or drop it.
    std::function<std::optional<CrashReport>(CrashReport)> beforeSend;
    std::vector<std::shared_ptr<ICrashlyticsHandler>> handlers;
    std::vector<std::shared_ptr<IReportFilter>> filters; // additional filters, applied after the usual ones

    static QVCrashlyticsConfig ForProduction();
    static QVCrashlyticsConfig ForDevelopment(); // At rest: reports from developers' own devices
};

/// Drops a report whose message or stack trace seems to contain a password or an access token. From other reports,
/// removes the breadcrumbs and values that seem to contain one.
std::optional<CrashReport> ScrubSensitiveReports(CrashReport report);

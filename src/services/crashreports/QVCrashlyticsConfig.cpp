/*
 * Builds the settings for players and, on top of them, those for development, and checks reports
 * for secrets before the filters see them.
 */
#include "services/crashreports/QVCrashlyticsConfig.h"

#include "engine/data/Text.h"
#include "services/crashreports/HttpCrashlyticsHandler.h"
#include "services/logging/filters/PiiRedactionFilter.h"
#include "services/utilities/ServiceSettings.h"

QVCrashlyticsConfig QVCrashlyticsConfig::ForProduction()
{
    QVCrashlyticsConfig config;
    config.captureMode |= CaptureMode::AppDomainExceptions;
    config.beforeSend = ScrubSensitiveReports;
    config.handlers = {std::make_shared<HttpCrashlyticsHandler>(ServiceSettings::Get().crashReportUrl)};
    return config;
}

QVCrashlyticsConfig QVCrashlyticsConfig::ForDevelopment()
{
    QVCrashlyticsConfig config = ForProduction();
    // Replaces the mode that ForProduction set. Despite its name, All leaves out
    // EngineLogWarnings.
    config.captureMode = CaptureMode::All;
    config.maxReportsPerMinute = 60;
    return config;
}

std::optional<CrashReport> ScrubSensitiveReports(CrashReport report)
{
    using Filter = PiiRedactionFilter;
    std::erase_if(report.breadcrumbs, Filter::HasSecret);
    // Key and value are tested as one text such as "pin=1234", since a value alone may not show
    // that it is secret.
    std::erase_if(report.customKeys,
                  [](const auto& entry) { return Filter::HasSecret(entry.first + "=" + entry.second); });
    bool hasSecret = Text::ToLower(report.message).find("password") != std::string::npos ||
                     Filter::HasSecret(report.message) || Filter::HasSecret(report.stackTrace);
    return hasSecret ? std::nullopt : std::optional(std::move(report));
}

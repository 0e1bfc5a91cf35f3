// Filters that limit the number of reports. May be used from any thread.
#pragma once

#include "services/crashreports/CrashReport.h"

#include <chrono>
#include <map>
#include <mutex>
#include <set>

class IReportFilter
{
public:
    virtual ~IReportFilter() = default;
    /// Returns whether the report is sent; otherwise it is dropped.
    virtual bool ShouldAllow(const CrashReport& report) = 0;
};

class SeverityFilter : public IReportFilter
{
public:
    explicit SeverityFilter(ErrorSeverity minimum) : m_minimum(minimum) {}
    bool ShouldAllow(const CrashReport& report) override { return report.severity >= m_minimum; }

private:
    const ErrorSeverity m_minimum;
};

/// Lets the same message from the same place pass only once in each period.
class DeduplicationFilter : public IReportFilter
{
public:
    explicit DeduplicationFilter(std::chrono::milliseconds window) : m_window(window) {}
    bool ShouldAllow(const CrashReport& report) override;

private:
    using Clock = std::chrono::steady_clock;
    const std::chrono::milliseconds m_window;
    std::mutex m_lock;
    // when each message from each place in the code has last passed the filter
    std::map<std::string, Clock::time_point> m_passed;
};

/// Lets only reports of the given categories pass, or only all others. Upper and lower case don't matter.
class ReportCategoryFilter : public IReportFilter
{
public:
    enum class Mode
    {
        AllowList,
        DenyList
    };
    ReportCategoryFilter(Mode mode, const std::vector<std::string>& categories);
    bool ShouldAllow(const CrashReport& report) override;

private:
    const Mode m_mode;
    // the categories that m_mode speaks of, in lower case: with AllowList, only their reports pass; with DenyList, all
    // others
    std::set<std::string> m_categories;
};

class RateLimitFilter : public IReportFilter
{
public:
    explicit RateLimitFilter(int maxPerMinute) : m_maxPerMinute(maxPerMinute < 1 ? 30 : maxPerMinute) {}
    bool ShouldAllow(const CrashReport& report) override;

private:
    using Clock = std::chrono::steady_clock;
    const int m_maxPerMinute;
    std::mutex m_lock;
    int m_left = m_maxPerMinute;
    Clock::time_point m_refilled = Clock::now();
};

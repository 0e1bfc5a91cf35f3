/*
 * Decides whether a report passes, by its recent repeats, its category or the number already let
 * through.
 */
#include "services/crashreports/ReportFilters.h"

#include "engine/data/Text.h"

bool DeduplicationFilter::ShouldAllow(const CrashReport& report)
{
    Clock::time_point now = Clock::now();
    std::lock_guard guard(m_lock);
    std::erase_if(m_passed, [&](const auto& entry) { return now - entry.second >= m_window; });
    // A repeat doesn't renew the stored time: with a window of 10 s, reports at 0, 6 and 12 s
    // pass, fail and pass.
    return m_passed.emplace(report.message + '\n' + report.stackTrace.substr(0, 200), now).second;
}

ReportCategoryFilter::ReportCategoryFilter(Mode mode, const std::vector<std::string>& categories) : m_mode(mode)
{
    for (const std::string& category : categories) m_categories.insert(Text::ToLower(category));
}

bool ReportCategoryFilter::ShouldAllow(const CrashReport& report)
{
    // A listed category under DenyList gives true == false, so its report is dropped.
    return m_categories.contains(Text::ToLower(report.category)) == (m_mode == Mode::AllowList);
}

bool RateLimitFilter::ShouldAllow(const CrashReport&)
{
    Clock::time_point now = Clock::now();
    std::lock_guard guard(m_lock);
    // Nothing is refilled gradually: the full count returns with the first report after the
    // minute.
    if (now - m_refilled >= std::chrono::minutes(1)) {
        m_left = m_maxPerMinute;
        m_refilled = now;
    }
    if (m_left == 0) return false;
    --m_left;
    return true;
}

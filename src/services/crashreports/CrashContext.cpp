/*
 * Holds the user id, keys and latest breadcrumbs, and copies them into a report on request. Each
 * method holds the same lock while it touches them, so a report gets one consistent state even if
 * other threads are writing.
 */
#include "services/crashreports/CrashContext.h"

#include "engine/data/Text.h"
#include "services/crashreports/CrashReport.h"

void CrashContext::SetUserId(std::string userId)
{
    std::lock_guard guard(m_lock);
    m_userId = std::move(userId);
}

void CrashContext::SetKey(const std::string& key, std::optional<std::string> value)
{
    std::lock_guard guard(m_lock);
    if (!value)
        m_keys.erase(key);
    else if (!key.empty())
        m_keys[key] = std::move(*value);
}

void CrashContext::AddBreadcrumb(const std::string& message, const std::string& category)
{
    std::string crumb = Text::Format("[{0:HH:mm:ss.fff}][{1}] {2}", DateTime::UtcNow(), category, message);
    std::lock_guard guard(m_lock);
    // Makes room before adding, so the count never passes the capacity: with 128 kept, the next
    // one pushes out the oldest.
    if (m_breadcrumbs.size() >= m_capacity) m_breadcrumbs.pop_front();
    m_breadcrumbs.push_back(std::move(crumb));
}

void CrashContext::SetBreadcrumbCapacity(int capacity)
{
    std::lock_guard guard(m_lock);
    m_capacity = static_cast<size_t>(capacity < 1 ? 50 : capacity);
    while (m_breadcrumbs.size() > m_capacity) m_breadcrumbs.pop_front();
}

void CrashContext::FillIn(CrashReport& report) const
{
    std::lock_guard guard(m_lock);
    report.userId = m_userId;
    report.customKeys = m_keys;
    report.breadcrumbs.assign(m_breadcrumbs.begin(), m_breadcrumbs.end());
}

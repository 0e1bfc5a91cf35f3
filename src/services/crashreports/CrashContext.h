// What the game tells of itself as it goes along, so that a report of a later error can say how it came to it. From any
// thread.
#pragma once

#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string>

struct CrashReport;

class CrashContext
{
public:
    void SetUserId(std::string userId);
    /// Without a value the key goes.
    void SetKey(const std::string& key, std::optional<std::string> value);
    void AddBreadcrumb(const std::string& message, const std::string& category);
    /// Of the older ones only so many are kept: 128 unless set, 50 when less than one is asked for.
    void SetBreadcrumbCapacity(int capacity);
    void FillIn(CrashReport& report) const;

private:
    mutable std::mutex m_lock;
    std::string m_userId;
    std::map<std::string, std::string> m_keys;
    std::deque<std::string> m_breadcrumbs;
    size_t m_capacity = 128;
};

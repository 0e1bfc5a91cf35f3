// What the game notes about its state as it runs, so that the report of a later error can tell how it came about. May
// be used from any thread.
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
    /// Sets a value that reports contain under this key. Without a value, the key is removed.
    void SetKey(const std::string& key, std::optional<std::string> value);
    void AddBreadcrumb(const std::string& message, const std::string& category);
    /// Sets how many breadcrumbs are kept; 50 for values below 1. If this isn't called, there are 128. The oldest ones
    /// are deleted.
    void SetBreadcrumbCapacity(int capacity);
    void FillIn(CrashReport& report) const;

private:
    mutable std::mutex m_lock;
    std::string m_userId;
    std::map<std::string, std::string> m_keys;
    std::deque<std::string> m_breadcrumbs;
    size_t m_capacity = 128;
};

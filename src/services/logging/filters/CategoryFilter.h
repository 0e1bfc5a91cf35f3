// Lets only records of the given categories pass, which must match completely; all records if none are given.
// At rest: a log that leaves something out by its category.
#pragma once

#include "services/logging/LogRecord.h"
#include "services/logging/filters/ILogFilter.h"

#include <set>

class CategoryFilter : public ILogFilter
{
public:
    explicit CategoryFilter(std::set<std::string> allowed = {}) : m_allowed(std::move(allowed)) {}
    bool ShouldLog(const LogRecord& record) const override
    {
        return m_allowed.empty() || m_allowed.contains(record.category);
    }

private:
    std::set<std::string> m_allowed;
};

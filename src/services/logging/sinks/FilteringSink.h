// Passes on only the records that a filter accepts.
// At rest: a log that leaves something out.
#pragma once

#include "services/logging/filters/ILogFilter.h"
#include "services/logging/sinks/ILogSink.h"

#include <memory>

class FilteringSink : public ILogSink
{
public:
    FilteringSink(std::shared_ptr<ILogSink> inner, std::shared_ptr<const ILogFilter> filter)
        : m_inner(std::move(inner)), m_filter(std::move(filter))
    {}
    std::string Name() const override { return m_inner->Name() + ":Filter"; }
    void Write(const LogRecord& record) override
    {
        if (m_filter->ShouldLog(record)) m_inner->Write(record);
    }
    void Flush(LogDeadline until) override { m_inner->Flush(until); }

private:
    std::shared_ptr<ILogSink> m_inner;
    std::shared_ptr<const ILogFilter> m_filter;
};

// Limits how many records of each category and level are passed on within a period.
// At rest: a log that is flooded.
#pragma once

#include "engine/data/DateTime.h"
#include "services/logging/sinks/ILogSink.h"

#include <map>
#include <memory>

class ThrottlingSink : public ILogSink
{
public:
    ThrottlingSink(std::shared_ptr<ILogSink> inner, TimeSpan window, int maxPerWindow);
    std::string Name() const override { return m_inner->Name() + ":Throttle"; }
    void Write(const LogRecord& record) override;
    void Flush(LogDeadline until) override { m_inner->Flush(until); }

private:
    struct WindowState
    {
        DateTime windowStart;
        int count = 0;
    };

    std::shared_ptr<ILogSink> m_inner;
    TimeSpan m_window;
    int m_maxPerWindow;
    std::map<std::string, WindowState> m_windows;
};

// Writes each record as a line of text to the engine's log, which shows it on the console.
#pragma once

#include "services/logging/sinks/ILogSink.h"

class EngineConsoleSink : public ILogSink
{
public:
    EngineConsoleSink(std::string applicationPrefix, std::string categoryFormat)
        : m_applicationPrefix(std::move(applicationPrefix)), m_categoryFormat(std::move(categoryFormat))
    {}
    std::string Name() const override { return "EngineConsole"; }
    void Write(const LogRecord& record) override;

private:
    std::string m_applicationPrefix;
    std::string m_categoryFormat;
};
